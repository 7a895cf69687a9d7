import { Directive, ElementRef, Input, inject } from '@angular/core';
import { NG_VALIDATORS, type AbstractControl, type Validator } from '@angular/forms';
import { IonInput } from '@ionic/angular';
import { showDate } from '../core/texts/dates';
import type { LabelKey } from '../core/texts/labels';
import { Resource } from '../core/state/resource';
import { digitsOnly } from '../core/texts/text-filters';

/** Lets a number field take digits only, typed or pasted. */
@Directive({ selector: 'ion-input[appDigits]' })
export class DigitsField {
  constructor() {
    const field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Caught on its way down, so that neither the field nor its page ever sees another character.
    field.addEventListener('input', ({ target }) => keepDigits(target as HTMLInputElement), true);
  }
}

function keepDigits(input: HTMLInputElement): void {
  const digits = digitsOnly(input.value);
  if (digits !== input.value) input.value = digits;
}

/**
 * Shows the day of a date field as 02/01/2027 on every phone, where some would put the month first. The field
 * holds it as YYYY-MM-DD; the phone's own picker chooses it.
 */
@Directive({ selector: 'ion-input[type=date]', host: { class: 'date-field', '[style.--day]': 'day' } })
export class DateField {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected get day(): string {
    return `"${showDate(this.field.value, 'field')}"`;
  }
}

/** Holds a field to a rule, which answers with the label of what is wrong; the field shows it. */
@Directive({
  selector: 'ion-input[appRule]',
  providers: [{ provide: NG_VALIDATORS, useExisting: RuledField, multi: true }],
})
export class RuledField implements Validator {
  @Input({ required: true }) appRule!: (value: string) => LabelKey | undefined;
  private readonly field = inject(IonInput);
  private readonly resource = inject(Resource);

  validate({ value }: AbstractControl<string | null | undefined>): Record<string, true> | null {
    const wrong = this.appRule(value ?? '');
    this.field.errorText = wrong && this.resource.label(wrong);
    return wrong ? { [wrong]: true } : null;
  }
}
