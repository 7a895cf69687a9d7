import { sectionsOf } from '../../../core/forms/answers';
import type { FormEntry, Section } from '../../../core/forms/form-record';
import { PICTURE_NAME } from '../../../flows/files/stored-files';
import { fileOf } from '../../../platform/camera';

/** Uploads one file and gives its stored path; nothing when that failed. */
export type Upload = (file: Blob, name: string) => Promise<string | undefined>;

/**
 * Uploads what the forms still have on the phone, hidden sections included. What has arrived is an answer at once,
 * so that another try goes on where this one failed.
 */
export async function uploadAll(entries: FormEntry[], upload: Upload): Promise<boolean> {
  const topics = entries.flatMap(({ noteContent }) => noteContent.topics);
  for (const section of topics.flatMap(sectionsOf)) {
    if (!(await uploadOf(section, upload))) return false;
  }
  return true;
}

async function uploadOf(section: Section, upload: Upload): Promise<boolean> {
  const { selectedPic = [], selectedFile = [], selectedDrawing } = section;
  const drain = async <Item>(items: Item[], send: (item: Item) => Promise<string | undefined>) => {
    while (items.length) {
      const path = await send(items[0]!);
      if (!path) return false;
      section.selected = [...((section.selected as string[] | undefined) ?? []), path];
      items.shift();
    }
    return true;
  };
  const arePicturesThere = await drain(selectedPic, async (picture) =>
    upload(await fileOf(picture), PICTURE_NAME),
  );
  if (!arePicturesThere || !(await drain(selectedFile, (file) => upload(file, file.name)))) return false;
  if (selectedDrawing) {
    const path = await upload(await fileOf(selectedDrawing), PICTURE_NAME);
    if (!path) return false;
    section.selected = path;
  }
  delete section.selectedPic;
  delete section.selectedFile;
  delete section.selectedDrawing;
  delete section.typed;
  return true;
}
