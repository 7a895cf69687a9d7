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
  return pdf.output('blob');
}
