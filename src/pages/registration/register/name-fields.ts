import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnInit,
} from '@angular/core';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { FORM } from '../../../widgets/form';
import type { Option } from '../../../widgets/choice-bar';
import { isNeeded, isTooLong, lettersOf, type NameControl, type NameLanguage } from './names';
import { SignupBlock } from './signup-block';

/** One part of a patient's name. */
@Component({
  selector: 'app-name-field',
  imports: [FORM],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-text-field
      kind="name"
      [label]="control.desc"
      [maxLength]="control.maxLength ?? longest"
      [required]="isNeeded"
      [missing]="control.errMsg"
      [rule]="rule"
      [value]="signup.names[control.code]"
      (valueChange)="take($event)"
    />
  `,
})
export class NameField extends SignupBlock implements OnInit {
  private readonly resource = inject(Resource);

  @Input({ required: true }) control!: NameControl;
  @Input({ required: true }) language!: NameLanguage;
  @Input({ required: true }) languages!: readonly NameLanguage[];

  readonly longest = Infinity;
  private first = '';

  ngOnInit(): void {
    this.first = this.signup.names[this.control.code] ?? '';
  }

  get isNeeded(): boolean {
    const { control, language, languages, signup, before } = this;
    return (!before || !!before.names[control.code]) && isNeeded(control, language, languages, signup.names);
  }

  /** A name that came with the patient keeps its hyphen when something else in it is mended. */
  take(typed: string): void {
    this.signup.names[this.control.code] = lettersOf(typed, this.language.locale, this.first);
  }

  readonly rule = (name: string) => {
    const isKept = name === this.before?.names[this.control.code];
    if (isKept || !isTooLong(name, this.control)) return undefined;
    const text = this.resource.label('name_length_should_be_less_than_msg_reg');
    return { text: `${text} ${this.control.maxLength}` };
  };
}

/** A patient's name in one language, and the choice of that language. */
@Component({
  selector: 'app-name-fields',
  imports: [FORM, NameField, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (choices.length > 1) {
      <app-choice-field
        [label]="'name_language_reg' | translate"
        [options]="choices"
        [value]="language"
        (valueChange)="languageChange.emit($event)"
      />
    }
    @for (control of language.nameControls; track control) {
      <app-name-field
        [control]="control"
        [language]="language"
        [languages]="languages"
        [signup]="signup"
        [before]="before"
      />
    }
  `,
})
export class NameFields extends SignupBlock implements OnInit {
  @Input({ required: true }) languages!: readonly NameLanguage[];
  @Input({ required: true }) language!: NameLanguage;
  @Output() readonly languageChange = new EventEmitter<NameLanguage>();

  choices: Option<NameLanguage>[] = [];

  ngOnInit(): void {
    this.choices = this.languages.map((value, at) => ({ value, text: nameOf(value, at + 1) }));
  }
}

/** A language by its own name. */
function nameOf({ locale }: NameLanguage, number: number): string {
  return (locale && new Intl.DisplayNames(locale, { type: 'language' }).of(locale)) || String(number);
}
