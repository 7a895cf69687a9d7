/*
 * Edits a signup in place, the object that its name, birth, identity and pincode fields work on as
 * well. Submitting leads to accept(), which emits accepted only when no pincode lookup is running
 * and no name language is left to mend. If a lookup is running, the waiting flag remembers the
 * wish, and goOn() submits again later. Titles and relations come from lists kept per facility and
 * language, and are chosen in a modal.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type OnInit,
} from '@angular/core';
import { Opener } from '../../../app/pages';
import { GENDERS, type Coded } from '../../../core/records/patient';
import { BlockCopyPasteDirective } from '../../../core/screen/block-copy-paste.directive';
import { Resource } from '../../../core/state/resource';
import { emailError, mobileError } from '../../../core/texts/contact';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { BirthFields } from '../../../widgets/birth-fields';
import { FORM } from '../../../widgets/form';
import { optionsOf, type Option } from '../../../widgets/choice-bar';
import { Form } from '../../../widgets/form/form';
import { getRelations, getTitles } from '../registration-calls';
import { codeLists } from './code-lists';
import { IdentityFields } from './identity-fields';
import { NameFields } from './name-fields';
import { languageOf, languageToMend, type NameLanguage } from './names';
import { PincodeFields } from './pincode-fields';
import { noCode } from './signup';
import { SignupBlock } from './signup-block';

/** Who a patient is and where they live. */
@Component({
  selector: 'app-details-form',
  imports: [
    FORM,
    BirthFields,
    BlockCopyPasteDirective,
    IdentityFields,
    NameFields,
    PincodeFields,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './details-form.html',
  host: { '(input)': 'waiting = false', '(click)': 'waiting = false' },
})
export class DetailsForm extends SignupBlock implements OnInit {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly codeList = codeLists();

  @Input({ required: true }) languages!: readonly NameLanguage[];
  /** An identifier that nobody was found by. */
  @Input() searched?: string;
  /** Everything is right. */
  @Output() readonly accepted = new EventEmitter<void>();
  @ViewChild(Form) private readonly form!: Form;
  @ViewChild(PincodeFields) private readonly pincode?: PincodeFields;

  /** The language whose name fields show. */
  language!: NameLanguage;
  /** Goes on by itself once the pincode is looked up, unless the user does so here. */
  waiting = false;

  readonly genders: Option[] = optionsOf(this.resource, GENDERS);
  /**
   * A number that the record already had passes unchecked, so an old entry that breaks today's
   * rule does not block other changes.
   */
  readonly mobileError = (mobile: string) =>
    mobile === this.before?.mobileNo ? undefined : mobileError(mobile, this.resource);
  readonly emailError = (email: string) => (email === this.before?.email ? undefined : emailError(email));

  ngOnInit(): void {
    // Inputs are set by now, which the constructor could not count on. All name parts are joined,
    // so whichever of them is filled can tell the language to show first.
    this.language = languageOf(Object.values(this.signup.names).join(''), this.languages)!;
  }

  submit(): void {
    this.form.submit();
  }

  /** Goes on once the pincode is looked up and the name is complete in the other language, too. */
  accept(): void {
    // Set anew at each attempt. A later click or keystroke inside the form clears it through the
    // host listeners, and goOn() then does nothing.
    this.waiting = !!this.pincode?.looking;
    if (this.waiting) return;
    const { language: shown, languages, signup, before } = this;
    // For a patient with an earlier record the other language is not asked for.
    const language = before ? undefined : languageToMend(shown, languages, signup.names);
    if (!language) return this.accepted.emit();
    this.language = language;
    // The timeout lets the fields of the new language render first; checked at once, the form
    // would still hold the old ones.
    setTimeout(() => this.form.check());
  }

  goOn(): void {
    if (!this.waiting) return;
    // Cleared before submitting, so a second call of goOn() does not submit twice.
    this.waiting = false;
    setTimeout(() => this.submit());
  }

  get needsMobile(): boolean {
    // The facility's setting alone is not enough: needs() must agree for this patient.
    return !!this.resource.registrationParams?.mobile?.mandatory && this.needs('mobileNo');
  }

  async getPrefix(): Promise<void> {
    const title = await this.pick(await this.codeList(getTitles), 'isPrefix', this.signup.prefix);
    if (title) this.signup.prefix = title;
    // Gender follows the title only for M or F; a title for everybody leaves the chosen gender
    // alone.
    if (isGender(title?.linkedGender)) this.signup.gender = title!.linkedGender!;
  }

  /** A title that belongs to the other gender goes. */
  checkPrefixByGender(gender: string): void {
    const { linkedGender } = this.signup.prefix;
    // With a title linked to M, choosing F empties the title; a title linked to neither stays.
    if (isGender(linkedGender) && linkedGender !== gender) this.signup.prefix = noCode();
  }

  async getRelationship(): Promise<void> {
    const relations = await this.codeList(getRelations);
    const relation = await this.pick(relations, 'isRelation', this.signup.kinRelation);
    // Only code and text are copied, so further columns of the list row stay out of the signup.
    if (relation) this.signup.kinRelation = { code: relation.code, desc: relation.desc };
  }

  /** Gives an entry without a code when the choice is taken back. */
  private async pick<Row extends Coded>(
    rows: readonly Row[] | undefined,
    kind: 'isPrefix' | 'isRelation',
    { code }: Coded,
  ): Promise<Row | undefined> {
    // A list that failed to load or is empty opens no modal, and the caller keeps its present
    // value.
    if (!rows?.length) return undefined;
    const which = { isPrefix: kind === 'isPrefix', isRelation: kind === 'isRelation' };
    // The rows may be the very array kept in resource.keptLists, so the modal gets a copy.
    const picked = await this.opener.modal('SelectFacility', { fArray: [...rows], fId: code, ...which });
    // Null means the choice was taken back and yields an entry without a code; undefined means
    // nothing was chosen, and callers change nothing.
    return picked === null ? (noCode() as Row) : (picked as Row | undefined);
  }
}

/** Some titles are for everybody. */
const isGender = (gender?: string) => gender === 'M' || gender === 'F';
