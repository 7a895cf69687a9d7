import { Directive, ElementRef, EventEmitter, Output, inject } from '@angular/core';
import type { AnyField } from './form-field';

/**
 * A form of `app-text-field`, `app-date-field`, `app-choice-field` and `app-picker-field`:
 * `<form appForm #form="appForm" (send)="save()">`. `send` comes when it is submitted and all is right; else the
 * first wrong field is shown and has the cursor. A button elsewhere may call `form.submit()`.
 */
@Directive({
  selector: 'form[appForm]',
  exportAs: 'appForm',
  host: { novalidate: '', '(submit)': 'onSubmit($event)' },
})
export class Form {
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
    const wrong = [...this.fields].filter((field) => field.problem).map((field) => field.element);
    // In the order of the screen: a field that came later may stand above.
    const first = [...this.element.querySelectorAll('*')].find((element) =>
      wrong.includes(element as HTMLElement),
    );
    if (!first) return !wrong.length;
    first.scrollIntoView({ block: 'center' });
    first.querySelector<HTMLElement>('input, textarea, button')?.focus({ preventScroll: true });
    return false;
  }

  protected onSubmit(event: Event): void {
    event.preventDefault();
    this.submit();
  }
}
