/*
 * Shows the name fields of one language and, where there are several, the choice between them.
 * NameFields draws one NameField for each control of the language and hands all of them the same
 * signup and the same leftOut object. A field reduces what is typed to the letters the record may
 * have, stores them under its control's code and notes the dropped signs for the message below it.
 * A change of language is only emitted; the parent has to set the new one.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnInit,
} from '@angular/core';
import { fullName } from '../../../core/records/patient';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { FORM } from '../../../widgets/form';
import type { Option } from '../../../widgets/choice-bar';
import {
  isBegun,
  isNeeded,
  isTooLong,
  lettersOf,
  recordNames,
  signsBeyond,
  type NameControl,
  type NameLanguage,
  type Names,
} from './names';
import { SignupBlock } from './signup-block';

/** One part of a patient's name. */
@Component({
  selector: 'app-name-field',
  imports: [FORM, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-text-field
      kind="name"
      [ready]="!before && control === language.nameControls[0]"
      [label]="control.desc"
      [maxLength]="control.maxLength ?? longest"
      [required]="isNeeded"
      [missing]="control.errMsg"
      [rule]="rule"
      [value]="signup.names[control.code]"
      (valueChange)="take($event)"
    />
    @if (leftOut[control.code]; as signs) {
      <p class="beside" role="status">
        {{ 'left_out_of_name_reg' | translate }} <bdi>{{ signs }}</bdi>
      </p>
    }
  `,
  styleUrl: './name-fields.css',
})
export class NameField extends SignupBlock implements OnInit {
  private readonly resource = inject(Resource);

  @Input({ required: true }) control!: NameControl;
  @Input({ required: true }) language!: NameLanguage;
  @Input({ required: true }) languages!: readonly NameLanguage[];
  /** Signs that were typed, and that the record will not have. */
  @Input({ required: true }) leftOut!: Names;

  /**
   * Stands in for the maximum length where a control sets none.
   */
  readonly longest = Infinity;
  private first = '';

  ngOnInit(): void {
    // Read once, so typing does not alter it. The list in NameFields tracks by control, so a
    // control that newly appears gets a new field and its own first name.
    this.first = this.signup.names[this.control.code] ?? '';
  }

  get isNeeded(): boolean {
    const { control, language, languages, signup, before } = this;
    // In an existing record, a part that was empty before may stay empty; only for new patients do
    // the language rules decide alone.
    return (!before || !!before.names[control.code]) && isNeeded(control, language, languages, signup.names);
  }

  /** A name that came with the patient keeps its hyphen when something else in it is mended. */
  take(typed: string): void {
    const kept = lettersOf(typed, this.language.locale, this.first);
    this.signup.names[this.control.code] = kept;
    const { leftOut, control } = this;
    // An emptied field stores the empty text, which hides the message. Otherwise the signs noted
    // earlier go in too, since the field's value has already lost them.
    leftOut[control.code] = typed && signsBeyond(kept, typed, leftOut[control.code]);
  }

  readonly rule = (name: string) => {
    // A name left as the record had it passes even when it is longer than the control now allows.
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
        [leftOut]="leftOut"
      />
    }
    @if (onlyName) {
      <p class="beside" role="status">
        {{ 'one_name_kept_reg' | translate }} <bdi>{{ onlyName }}</bdi>
      </p>
    }
  `,
  styleUrl: './name-fields.css',
})
export class NameFields extends SignupBlock implements OnInit {
  @Input({ required: true }) languages!: readonly NameLanguage[];
  @Input({ required: true }) language!: NameLanguage;
  @Output() readonly languageChange = new EventEmitter<NameLanguage>();

  choices: Option<NameLanguage>[] = [];
  /**
   * Changed in place by the fields and keyed by control code. It lives here rather than in a
   * field, so the notes outlast a switch of language, which replaces the fields.
   */
  protected readonly leftOut: Names = {};

  /** Of names in two languages, the one that is registered. */
  protected get onlyName(): string | undefined {
    const { names } = this.signup;
    const written = this.languages.filter((language) => isBegun(language, names));
    // With names begun in one language or none there is nothing to tell, and the message stays
    // hidden.
    return written.length > 1 ? fullName(recordNames(names)) : undefined;
  }

  ngOnInit(): void {
    // Built once from the languages present at the start. Positions count from 1, so a second
    // language without a locale is offered as "2".
    this.choices = this.languages.map((value, at) => ({ value, text: nameOf(value, at + 1) }));
  }
}

/** A language by its own name. */
function nameOf({ locale }: NameLanguage, number: number): string {
  // The locale serves both as the language to write in and as the one to name: "de" gives
  // "Deutsch". An empty locale is never passed to Intl, which would throw a RangeError, and the
  // number is used instead.
  return (locale && new Intl.DisplayNames(locale, { type: 'language' }).of(locale)) || String(number);
}
