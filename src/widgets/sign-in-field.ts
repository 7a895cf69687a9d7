import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type AfterViewInit,
} from '@angular/core';
import { makeReady } from '../core/screen/ready';
import { Resource } from '../core/state/resource';
import { digitsOnly } from '../core/texts/text-filters';

const PIN = { type: 'password', inputmode: 'numeric', autocomplete: 'off' };
const CODE = { type: 'text', inputmode: 'numeric', autocomplete: 'one-time-code' };
const USER = { type: 'text', inputmode: 'text', autocomplete: 'username' };
const PASSWORD = { type: 'password', inputmode: 'text', autocomplete: 'current-password' };

/** One labelled text field of the sign-in screens. Ionic's own would weigh on the first download. */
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
        [attr.maxlength]="look.length"
        [value]="text"
        (focus)="field.select()"
        (input)="take(field)"
      />
    </label>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './sign-in-field.css',
})
export class SignInField implements AfterViewInit {
  private readonly resource = inject(Resource);
  private readonly looks = {
    pin: { ...PIN, length: undefined },
    newPin: { ...PIN, length: this.resource.pinLength },
    code: { ...CODE, length: this.resource.otpLength },
    user: { ...USER, length: 50 },
    password: { ...PASSWORD, length: 100 },
  };

  @Input({ required: true }) label!: string;
  @Input({ required: true }) kind!: keyof typeof this.looks;
  /** Whether the user can type at once when it appears. */
  @Input() ready = false;
  @Input({ required: true }) text!: string;
  @Output() readonly textChange = new EventEmitter<string>();
  @ViewChild('field') private readonly field!: ElementRef<HTMLInputElement>;

  ngAfterViewInit(): void {
    if (this.ready) makeReady(this.field.nativeElement);
  }

  focus(): void {
    this.field.nativeElement.focus();
  }

  protected get look() {
    return this.looks[this.kind];
  }

  protected get numeric(): boolean {
    return this.look.inputmode === 'numeric';
  }

  protected take(field: HTMLInputElement): void {
    if (this.numeric) field.value = digitsOnly(field.value);
    this.textChange.emit(field.value);
  }
}
