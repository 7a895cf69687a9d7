import { inject } from '@angular/core';
import { Dialogs } from '../core/screen/dialogs';
import { Resource } from '../core/state/resource';
import type { LabelKey } from '../core/texts/labels';
import { log } from '../platform/log';
import { printer } from '../platform/printer';

/**
 * Gives a page its way to print what the server made: `print = htmlPrinter()`, then
 * `await this.print(printFormat, billNo)`. The user hears when the phone cannot print.
 */
export function htmlPrinter(
  notAvailable: LabelKey = 'print_not_avail_opb',
): (html: string | undefined, name: string) => Promise<void> {
  const resource = inject(Resource);
  const dialogs = inject(Dialogs);

  return async (html, name) => {
    if (!html) return;
    try {
      if (await printer.isAvailable()) return await printer.print(html, name);
    } catch (failure) {
      log('Printing failed', failure);
    }
    await dialogs.toast(resource.label(notAvailable));
  };
}
