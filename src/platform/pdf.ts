const MARGIN = 10;
const MILLIMETRES_A_PIXEL = 25.4 / 96;

/** An A4 document with one picture a page; the pictures come as data addresses of JPEGs. */
export async function pdfOf(pictures: string[]): Promise<Blob> {
  const { jsPDF } = await import('jspdf');
  const pdf = new jsPDF({ unit: 'mm', format: 'a4' });
  pictures.forEach((picture, at) => {
    if (at) pdf.addPage();
    const { width, height } = pdf.getImageProperties(picture);
    pdf.addImage(picture, 'JPEG', MARGIN, MARGIN, width * MILLIMETRES_A_PIXEL, height * MILLIMETRES_A_PIXEL);
  });
  // The same pictures make the same file, by which a repeated upload is known again.
  pdf.setCreationDate(new Date(new Date().setHours(0, 0, 0, 0)));
  pdf.setFileId(await idOf(pictures));
  return pdf.output('blob');
}

/** 32 hexadecimal digits out of what the pictures show. */
async function idOf(pictures: string[]): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(pictures.join()));
  const digits = [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, '0'));
  return digits.join('').slice(0, 32).toUpperCase();
}
