import { ChangeDetectionStrategy, Component, Input, inject, type OnInit } from '@angular/core';
import { Opener } from '../../../app/pages';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { FORM } from '../../../widgets/form';
import { optionsOf, type Option } from '../../../widgets/choice-bar';
import { getIdentifierTypes, type Country, type IdentifierType } from '../registration-calls';
import { codeLists } from './code-lists';
import { dependsOnCategory, identifierFor } from './identifiers';
import type { Signup } from './signup';
import { SignupBlock } from './signup-block';

/** Citizenship, and the identifier that goes with it. */
@Component({
  selector: 'app-identity-fields',
  imports: [FORM, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './identity-fields.html',
})
export class IdentityFields extends SignupBlock implements OnInit {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly codeList = codeLists();

  /** An identifier that nobody was found by. */
  @Input() searched?: string;

  readonly citizenships = optionsOf<Signup['citizen']>(this.resource, {
    Y: 'citizen_reg',
    N: 'non_citizen_reg',
  });
  readonly categories = optionsOf<'W' | 'V'>(this.resource, { W: 'resident_reg', V: 'visitor_reg' });
  types: readonly IdentifierType[] = [];
  typeOptions: Option[] = [];
  private readonly numbers: Record<string, string> = {};

  async ngOnInit(): Promise<void> {
    const isNew = !this.signup.alter.code;
    // What the facility needs is known before the list has come, or when it never does.
    if (isNew) this.proposeType();
    this.types = (await this.codeList(getIdentifierTypes, { tell: 'log' })) ?? [];
    this.typeOptions = this.types.map(({ code, desc }) => ({ value: code, text: desc }));
    if (!this.signup.alter.code) this.proposeType();
    if (isNew) this.takeSearched();
  }

  /** Turns to the type that goes with the citizenship, and back; each keeps its own number. */
  proposeType(): void {
    const { before, signup } = this;
    const { alter, citizen, citizenType } = signup;
    // A record keeps its own type, unless its patient turns out to be somebody else.
    const isAsBefore = before?.citizen === citizen && (citizen === 'Y' || before.citizenType === citizenType);
    const code = (isAsBefore && before.alter.code) || this.wanted.code || '';
    if (code === alter.code) return;
    this.numbers[alter.code] = alter.desc;
    this.signup.alter = { code, desc: this.numbers[code] ?? '' };
    this.takeSearched();
  }

  /** What was searched for need not be typed again, where it can be nothing but a number of the type. */
  private takeSearched(): void {
    const { searched = '' } = this;
    const { minLength, maxLength } = this.controls;
    const isTelling = minLength === maxLength || /\D/.test(searched);
    if (minLength && isTelling && !this.numberError(searched)) this.signup.alter.desc ||= searched;
  }

  async openCountrySearch(): Promise<void> {
    const params = { list: 'country', code: this.signup.nationality.code } as const;
    const country = (await this.opener.modal('SearchMaster', params)) as Country | undefined;
    if (country) this.signup.nationality = { code: country.countryCode, desc: country.countryDesc };
  }

  get numberName(): string {
    return this.nameOf(this.signup.alter.code);
  }

  get asksCategory(): boolean {
    return this.signup.citizen === 'N' && dependsOnCategory(this.resource);
  }

  get needsCategory(): boolean {
    return this.asksCategory && !!this.resource.isAltIdsMandatory && this.needs('citizenType');
  }

  /** Where one type is needed there is nothing to choose, unless an old record has another. */
  get choosesType(): boolean {
    const { signup, before, wanted } = this;
    if (this.typeOptions.length < 2 || (this.needsCategory && !signup.citizenType)) return false;
    const isOther = [signup, before].some((held) => held?.alter.code && held.alter.code !== wanted.code);
    return isOther || !this.needsNumber;
  }

  get needsNumber(): boolean {
    return this.wanted.needed && this.needs('alter');
  }

  get missingText(): string {
    return `${this.nameOf(this.wanted.code)} ${this.resource.label('Alternative_req_reg')}`;
  }

  /** How long numbers of the chosen type are. */
  get lengthText(): string {
    const { minLength, maxLength } = this.controls;
    if (!minLength && !maxLength) return '';
    const length = [...new Set([minLength, maxLength])].filter(Boolean).join('–');
    return `${this.resource.label('identifier_length_reg')} ${length}`;
  }

  readonly typeError = (code: string) =>
    this.needsNumber && ![this.wanted.code, this.before?.alter.code].includes(code)
      ? { text: this.missingText }
      : undefined;

  readonly numberError = (number: string) => {
    const { minLength = 0, maxLength = Infinity } = this.controls;
    const fits = number.length >= minLength && number.length <= maxLength;
    return fits || number === this.before?.alter.desc ? undefined : { text: this.lengthText };
  };

  private get wanted() {
    return identifierFor(this.signup, this.resource, this.types);
  }

  private get controls() {
    return this.types.find(({ code }) => code === this.signup.alter.code)?.controls ?? {};
  }

  private nameOf(type: string | undefined): string {
    const known = this.types.find(({ code }) => code === type);
    return known?.desc ?? this.resource.label('identifier_number_reg');
  }
}
