import { ChangeDetectionStrategy, Component, EventEmitter, Output, inject } from '@angular/core';
import { Opener } from '../../../app/pages';
import { Dialogs } from '../../../core/screen/dialogs';
import { sight } from '../../../core/screen/sight';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { LabelKey } from '../../../core/texts/labels';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { FORM } from '../../../widgets/form';
import { findPincode, type City, type PincodeRow } from '../registration-calls';
import { noCode } from './signup';
import { SignupBlock } from './signup-block';

/** The pincode of a citizen's address, which finds town, city and state. */
@Component({
  selector: 'app-pincode-fields',
  imports: [FORM, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-text-field
      kind="digits"
      [label]="'pincode_reg' | translate"
      [placeholder]="isOnRecord ? ('on_record_reg' | translate) : undefined"
      [maxLength]="digits"
      [required]="!isOnRecord && needs('pincode')"
      [missing]="'Pincode_req_reg' | translate"
      [rule]="pincodeError"
      [value]="signup.pincode.desc"
      (valueChange)="checkPin($event)"
    />
    @if (signup.towns.length > 1) {
      <app-picker-field
        [label]="'Town_label_reg' | translate"
        [placeholder]="'choose_town_reg' | translate"
        [value]="signup.town.desc"
        (pick)="selectTown()"
      />
    } @else if (signup.town.desc) {
      <app-text-field disabled [label]="'Town_label_reg' | translate" [value]="signup.town.desc" />
    }
    <app-picker-field
      [label]="'city_state_reg' | translate"
      [placeholder]="cityHint | translate"
      [required]="!looking && needs('city')"
      [missing]="'City_req_reg' | translate"
      [value]="place"
      (pick)="openCitySearch()"
    />
  `,
})
export class PincodeFields extends SignupBlock {
  private readonly server = pageServer(() => this.signup.pincode);
  private readonly resource = inject(Resource);
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private readonly whenSeen = sight();

  readonly digits = 6;
  looking = false;
  cityHint: LabelKey = 'choose_city_reg';
  /** A look-up has ended and nothing more is asked. */
  @Output() readonly looked = new EventEmitter<void>();

  readonly pincodeError = (pincode: string): LabelKey | undefined =>
    pincode === this.before?.pincode.desc || pincode.length === this.digits
      ? undefined
      : 'Please_enter_valid_pincode';

  /** The record holds the id of a pincode, which no list can turn back into its digits. */
  get isOnRecord(): boolean {
    const { code, desc } = this.signup.pincode;
    return !!code && !desc;
  }

  get place(): string {
    const { city, state } = this.signup;
    return [...new Set([city.desc, state.desc])].filter(Boolean).join(', ');
  }

  /** What another pincode had found must not stay beside a new one. */
  async checkPin(typed: string): Promise<void> {
    const { signup } = this;
    signup.pincode = { code: '', desc: typed };
    signup.town = noCode();
    this.takeCity(undefined);
    signup.towns = [];
    this.cityHint = 'choose_city_reg';
    this.looking = typed.length === this.digits;
    if (!this.looking) return;
    this.cityHint = 'checking_pin_reg';
    const reply = await this.server.ask(findPincode, { pincode: typed });
    this.cityHint = reply && !reply.data?.length ? 'pincode_not_in_list_reg' : 'choose_city_reg';
    await this.take(reply?.data ?? []);
    this.looking = false;
    this.looked.emit();
  }

  async selectTown(): Promise<void> {
    const { towns, town: chosen } = this.signup;
    const list = { fArray: [...towns], fId: chosen.code, isTown: true };
    const town = await this.opener.modal('SelectFacility', list);
    if (town === null) this.takeTown({});
    if (!town) return;
    // Another city may have been chosen by hand.
    this.takeCity(town as PincodeRow);
    this.takeTown(town as PincodeRow);
  }

  async openCitySearch(): Promise<void> {
    const params = { list: 'city', code: this.signup.city.code } as const;
    const city = (await this.opener.modal('SearchMaster', params)) as City | undefined;
    if (!city) return;
    if (city.cityCode !== this.signup.city.code) {
      this.signup.town = noCode();
      this.signup.pincode.code = '';
    }
    this.takeCity(city);
  }

  private async take(rows: readonly PincodeRow[]): Promise<void> {
    const [first] = rows;
    if (!first) return;
    this.signup.towns = rows;
    this.takeCity(first);
    if (rows.length === 1) this.takeTown(first);
    if (!(await this.whenSeen())) return;
    if (rows.length > 1) await this.selectTown();
    if (first.pinCodeId || first.isValidPincode) return;
    const label = (key: LabelKey) => this.resource.label(key);
    await this.dialogs.ask({
      title: label('Error_alert_head_resErr'),
      message: label('You_have_entered_the_invalid_pincode'),
      buttons: [{ text: label('Error_ok_buton_resErr'), value: true }],
    });
    this.signup.pincode = noCode();
  }

  private takeCity(city: City | undefined): void {
    const { cityCode = '', cityDesc = '', stateCode = '', stateDesc = '' } = city ?? {};
    this.signup.city = { code: cityCode, desc: cityDesc };
    this.signup.state = { code: stateCode, desc: stateDesc };
  }

  private takeTown({ townCode = '', townDesc = '', pinCodeId = '' }: Partial<PincodeRow>): void {
    this.signup.town = { code: townCode, desc: townDesc };
    this.signup.pincode.code = pinCodeId;
  }
}
