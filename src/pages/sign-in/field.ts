/*
 * Shows an input whose keyboard, masking and autofill follow from `kind`, and hands each change to
 * its parent. `text` comes in and `textChange` goes out, a pair that lets a parent bind both as
 * [(text)].
 */
import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  type AfterViewInit,
} from '@angular/core';
import { digitsOnly } from '../../core/text-filters';

const KINDS = {
  pin: { type: 'password', inputmode: 'numeric', autocomplete: 'off' },
  code: { type: 'text', inputmode: 'numeric', autocomplete: 'one-time-code' },
  user: { type: 'text', inputmode: 'text', autocomplete: 'username' },
  password: { type: 'password', inputmode: 'text', autocomplete: 'current-password' },
};

/** One labelled text field of the sign-in screens. */
@Component({
  selector: 'app-sign-in-field',
  template: `
    <label>
      {{ label }}
      <input
        #field
        class="field ltr"
        [class.digits]="numeric"
        [type]="look.type"
        [attr.inputmode]="look.inputmode"
        [autocomplete]="look.autocomplete"
        [attr.maxlength]="length"
        [value]="text"
        (focus)="field.select()"
        (input)="take(field)"
      />
    </label>
  `,
  styleUrl: './field.css',
})
export class SignInField implements AfterViewInit {
  @Input({ required: true }) label!: string;
  @Input({ required: true }) kind!: keyof typeof KINDS;
  /** The most characters that it takes. */
  @Input() length?: number;
  /** Whether the user can type at once when it appears. */
  @Input() ready = false;
  @Input({ required: true }) text!: string;
  @Output() readonly textChange = new EventEmitter<string>();

  @ViewChild('field') private readonly field!: ElementRef<HTMLInputElement>;

  ngAfterViewInit(): void {
    // The input exists only once the view is built. This runs a single time, so setting `ready`
    // later moves no focus.
    if (this.ready) this.field.nativeElement.focus();
  }

  protected get look() {
    return KINDS[this.kind];
  }

  protected get numeric(): boolean {
    // Derived from the keyboard: a new numeric kind is filtered to digits without further code.
    return this.look.inputmode === 'numeric';
  }

  protected take(field: HTMLInputElement): void {
    // Written back by hand: if "12" becomes "12a", the filtered text is "12" again, the binding
    // sees no change, and the letter would stay visible.
    if (this.numeric) field.value = digitsOnly(field.value);
    this.textChange.emit(field.value);
  }
}
