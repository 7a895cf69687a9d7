import { Directive, ElementRef, EventEmitter, Input, Output, inject } from '@angular/core';
import type { AnyField } from './form-field';

/**
 * A form of the fields beside this file: `<form appForm #form="appForm" (send)="save()">`. `send` comes when it is
 * submitted and all is right; else the first wrong field is shown and has the cursor. A button elsewhere may call
 * `form.submit()`; the enter key does where `enter` says so.
 */
@Directive({
  selector: 'form[appForm]',
  exportAs: 'appForm',
  host: { novalidate: '', '(submit)': 'onSubmit($event)', '(keydown.enter)': 'onEnter($event)' },
})
export class Form {
  /** What the keyboard's last key is called that submits; without it, that key leads from field to field. */
  @Input() enter?: 'search' | 'send' | 'done';
  @Output() readonly send = new EventEmitter<void>();
  readonly fields = new Set<AnyField>();
  private readonly element = inject<ElementRef<HTMLFormElement>>(ElementRef).nativeElement;

  get valid(): boolean {
    return [...this.fields].every((field) => !field.problem);
  }

  submit(): void {
    if (this.check()) this.send.emit();
  }

  /** Whether all is right; else leads to the first field that is not. */
  check(): boolean {
    for (const field of this.fields) field.touched = true;
    // In the order of the screen: a field that came later may stand above.
    const [first] = [...this.fields]
      .filter((field) => field.problem)
      .map((field) => field.element)
      .sort((a, b) => (a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_PRECEDING ? 1 : -1));
    first?.scrollIntoView({ block: 'center' });
    first?.querySelector<HTMLElement>('input, textarea, button')?.focus({ preventScroll: true });
    return !first;
  }

  protected onSubmit(event: Event): void {
    event.preventDefault();
    this.submit();
  }

  protected onEnter(event: Event): void {
    if (!(event.target instanceof HTMLInputElement) || (event as KeyboardEvent).isComposing) return;
    event.preventDefault();
    if (this.enter) this.submit();
    else this.leadOn(event.target);
  }

  /** Scanners end with this key, too: what they fill must not go out half done. */
  private leadOn(from: HTMLInputElement): void {
    const inputs = [...this.element.querySelectorAll<HTMLElement>('input:enabled, textarea:enabled')];
    const next = inputs[inputs.indexOf(from) + 1];
    if (next) next.focus();
    else from.blur();
  }
}
