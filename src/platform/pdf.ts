import { digestOf } from './digest';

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
  pdf.setFileId((await digestOf(pictures.join())).slice(0, 32).toUpperCase());
  return pdf.output('blob');
}
