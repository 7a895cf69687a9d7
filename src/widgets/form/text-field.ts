import { Component, Input } from '@angular/core';
import { digitsOnly, plainDigits, withoutMarks } from '../../core/texts/text-filters';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';

/** How a text is typed and kept. */
const KINDS = {
  text: { type: 'text', mode: 'text', read: (typed: string) => typed },
  /** Names of people and places begin with a capital letter. */
  name: { type: 'text', mode: 'text', capitals: 'words', read: (typed: string) => typed },
  /** Numbers that may hold letters: passports, policies, references. */
  identifier: {
    type: 'text',
    mode: 'text',
    capitals: 'characters',
    read: (typed: string) => plainDigits(withoutMarks(typed)).trim(),
  },
  digits: { type: 'text', mode: 'numeric', read: digitsOnly },
  phone: { type: 'tel', mode: 'tel', read: digitsOnly },
  amount: { type: 'text', mode: 'decimal', read: amountOnly },
  email: { type: 'email', mode: 'email', read: (typed: string) => withoutMarks(typed).trim() },
} as const;

/** One line of text, digits or an amount: `<app-text-field kind="phone" [label]="…" [(value)]="mobile" />`. */
@Component({
  selector: 'app-text-field',
  imports: [FieldFrame],
  template: `
    <app-field-frame [field]="this">
      <input
        #input
        [id]="id"
        [type]="look.type"
        [attr.inputmode]="look.mode"
        [attr.autocapitalize]="capitals"
        autocomplete="off"
        [attr.maxlength]="maxLength"
        [attr.placeholder]="placeholder"
        [class.ltr]="isNumber"
        [disabled]="disabled"
        [value]="value ?? ''"
        [attr.aria-invalid]="!!error || null"
        [attr.aria-required]="required || null"
        [attr.aria-describedby]="error ? id + '-error' : null"
        (input)="read(input)"
        (blur)="touched = true"
      />
    </app-field-frame>
  `,
  styleUrl: './input.css',
})
export class TextField extends FormField {
  @Input() kind: keyof typeof KINDS = 'text';
  @Input() maxLength?: number;
  @Input() placeholder?: string;

  protected get look() {
    return KINDS[this.kind];
  }

  protected get capitals(): string {
    return 'capitals' in this.look ? this.look.capitals : 'sentences';
  }

  protected get isNumber(): boolean {
    return this.look.mode !== 'text';
  }

  protected read(input: HTMLInputElement): void {
    const read = this.look.read(input.value);
    // A blank at the end may be the first of a second word; only what is kept is without it.
    if (this.isNumber && read !== input.value) input.value = read;
    this.take(read);
  }
}

/** Keeps digits and one decimal point. */
function amountOnly(typed: string): string {
  const [whole = '', ...rest] = plainDigits(typed)
    .replace(/٫/g, '.')
    .replace(/[^\d.]/g, '')
    .split('.');
  return rest.length ? `${whole}.${rest.join('')}` : whole;
}
