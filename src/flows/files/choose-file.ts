import { inject } from '@angular/core';
import { Resource } from '../../core/state/resource';
import { chooseFile } from '../../platform/files';

/** Gives a page its way to let the user choose a file for a record: an empty one is told, and not taken. */
export function fileChooser(): () => Promise<File | undefined> {
  const resource = inject(Resource);
  return async () => {
    const file = await chooseFile();
    if (file?.size !== 0) return file;
    resource.showError(resource.label('file_empty_sc'));
    return undefined;
  };
}
