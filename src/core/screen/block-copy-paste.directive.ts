import { Directive } from '@angular/core';

/** Keeps texts from being pasted into, copied or cut out of a field. */
@Directive({
  selector: '[appBlockCopyPaste]',
  host: {
    '(paste)': '$event.preventDefault()',
    '(copy)': '$event.preventDefault()',
    '(cut)': '$event.preventDefault()',
  },
})
export class BlockCopyPasteDirective {}
