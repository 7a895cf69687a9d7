import { Injectable, inject } from '@angular/core';
import { Opener, type PageParams, type PopoverPlace } from '../app/pages';
import type { Appointment } from '../core/records/appointment';
import type { Bill } from '../core/records/bill';
import type { ClinicPickRecord } from '../core/records/master-calls';
import type { PatientInfo, Person } from '../core/records/patient';
import type { Visit } from '../core/records/visit';

/** A patient with what a page found for them. */
export interface PatientEntry<Who extends Person = PatientInfo> {
  patientInfo: Who;
  appointments?: Appointment[];
  encounters?: Visit[];
  unsettled?: Bill[];
}

/** What the user chose from such entries. */
export interface PickedEntry<Who extends Person = PatientInfo> {
  patientInfo: Who;
  appointment?: Appointment;
  encounter?: Visit;
  bill?: Bill;
  billData?: PatientEntry;
  /** The patient alone, for a look at the bills. */
  patientSelect?: object;
}

type ListParams = Omit<PageParams<'PickAppointment'>, 'listData' | 'picker'>;
type RowMode = 'isSingle' | 'isReason' | 'isPickPatient' | 'isPickBill';
type EntryMode = 'isVisit' | 'isBill' | 'isOrder';
type Question = 'isForceBook' | 'isVstPrint' | 'isPatientPrint';

const LIST = 'popover-full-width';

type ClinicParams = PageParams<'SearchClinic'>;
/** The single lists of the clinic picker, in the order of its `step`. */
const CLINIC_LISTS = ['clinic', 'practitioner', 'service', 'type', 'billing', 'visitReasons'] as const;
type ClinicList = (typeof CLINIC_LISTS)[number];

/** The shared pickers, with what each gives back; nothing when the user chose nothing. */
@Injectable({ providedIn: 'root' })
export class Pickers {
  private readonly opener = inject(Opener);

  /** One of the rows that the page passes. */
  row<Row extends object>(
    mode: RowMode,
    listData: Row[],
    more: ListParams = {},
    showBackdrop = true,
  ): Promise<Row | undefined> {
    return this.list<Row>(mode, { ...more, listData }, { cssClass: LIST, showBackdrop });
  }

  /** An appointment, visit or bill of one of the patients that a search found. */
  entry<Who extends Person>(
    mode: EntryMode,
    listData: PatientEntry<Who>[],
    more: ListParams = {},
  ): Promise<PickedEntry<Who> | undefined> {
    return this.list<PickedEntry<Who>>(mode, { ...more, listData });
  }

  /** "Y", or "FORCEAPPT" for a forced booking, when the user agrees. */
  answer(mode: Question, more: ListParams = {}): Promise<string | undefined> {
    return this.list<string>(mode, more, { cssClass: 'popover-full-width-force' });
  }

  /** A clinic, or one thing that a clinic offers. */
  async clinic<List extends ClinicList>(
    list: List,
    params: ClinicParams,
  ): Promise<ClinicPickRecord[List] | undefined> {
    const step = CLINIC_LISTS.indexOf(list);
    const picked = await this.opener.modal('SearchClinic', {
      ...(step ? { multistep: true, step } : {}),
      ...params,
    });
    return picked && 'close' in picked ? undefined : (picked as ClinicPickRecord[List]);
  }

  /** A whole visit, from its clinic on; `close` stands in it when the user broke off on the way. */
  async visit(params: ClinicParams): Promise<ClinicPickRecord | undefined> {
    return (await this.opener.modal('SearchClinic', { multistep: true, ...params })) as
      ClinicPickRecord | undefined;
  }

  private async list<Result>(
    mode: RowMode | EntryMode | Question,
    params: PageParams<'PickAppointment'>,
    place: PopoverPlace = { cssClass: LIST },
  ): Promise<Result | undefined> {
    const picked = await this.opener.popover('PickAppointment', { ...params, [mode]: true }, place);
    return picked as Result | undefined;
  }
}
