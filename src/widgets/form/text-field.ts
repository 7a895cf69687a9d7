import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewChild,
  booleanAttribute,
  type AfterViewChecked,
  type AfterViewInit,
} from '@angular/core';
import { makeReady } from '../../core/screen/ready';
import { Control } from './control';
import { FieldFrame } from './field-frame';
import { FormField } from './form-field';
import { KINDS, keptOf, typedInto, type TextKind } from './text-kinds';

/**
 * A text, a number or an amount: `<app-text-field kind="phone" [label]="…" [(value)]="mobile" />`. With `lines`
 * it has room for several.
 */
@Component({
  selector: 'app-text-field',
  imports: [Control, FieldFrame],
  template: `
    <app-field-frame [field]="this">
      @if (lines > 1) {
        <textarea
          #input
          [appControl]="this"
          [attr.dir]="direction"
          [style.min-height.lh]="lines"
          [attr.placeholder]="placeholder"
          (input)="read()"
          (blur)="leave()"
        ></textarea>
      } @else {
        <div class="line">
          @if (kind === 'amount') {
            <span aria-hidden="true">{{ resource.currency }}</span>
          }
          <input
            #input
            [appControl]="this"
            [attr.dir]="direction"
            [type]="look.type ?? 'text'"
            [attr.inputmode]="look.mode"
            [attr.autocapitalize]="look.capitals ?? 'sentences'"
            [attr.enterkeyhint]="form?.enter"
            autocomplete="off"
            [attr.placeholder]="placeholder"
            [class.ltr]="look.mode"
            (input)="read()"
            (blur)="leave()"
          />
        </div>
      }
    </app-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './input.css',
})
export class TextField extends FormField implements AfterViewChecked, AfterViewInit {
  @Input() kind: TextKind = 'text';
  @Input() maxLength = Infinity;
  @Input() placeholder?: string;
  @Input() lines = 1;
  /** Whether the user can type at once when it appears. */
  @Input({ transform: booleanAttribute }) ready = false;
  @ViewChild('input') private readonly input!: ElementRef<HTMLInputElement | HTMLTextAreaElement>;

  protected get look() {
    return KINDS[this.kind];
  }

  ngAfterViewInit(): void {
    if (this.ready) makeReady(this.input.nativeElement);
  }

  /** What is typed stands as it is while it means the value; a blank at its end may go before a second word. */
  ngAfterViewChecked(): void {
    const input = this.input.nativeElement;
    const text = String(this.value ?? '');
    if (input.value !== text && this.kept(input.value) !== text) input.value = text;
  }

  protected read(): void {
    const input = this.input.nativeElement;
    const { text, caret } = typedInto(input, this.kind, this.maxLength, String(this.value ?? ''));
    if (text !== input.value) {
      input.value = text;
      input.setSelectionRange(caret, caret);
    }
    this.take(this.kept(text));
  }

  private kept(typed: string): string {
    return keptOf(this.kind, typed, this.resource.default_isd_code);
  }

  protected override leave(): void {
    // A question that comes over the page takes the cursor away for a while.
    if (!document.querySelector('ion-alert')) super.leave();
    this.input.nativeElement.value = String(this.value ?? '');
  }
}
