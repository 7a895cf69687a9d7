import { Injectable, inject } from '@angular/core';
import { Opener, type PageParams } from '../app/pages';
import type { Appointment } from '../core/records/appointment';
import type { Bill } from '../core/records/bill';
import type { ClinicPickRecord } from '../core/records/master-calls';
import type { PatientInfo, Person } from '../core/records/patient';
import type { Visit } from '../core/records/visit';
import type { About } from '../core/screen/about';
import { Dialogs } from '../core/screen/dialogs';
import { Resource } from '../core/state/resource';
import type { LabelKey } from '../core/texts/labels';
import type { FreeSlot } from './next-step';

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

type ListParams = Omit<PageParams<'PickAppointment'>, 'listData'>;
type RowMode = 'isSingle' | 'isReason' | 'isPickPatient' | 'isPickBill';
type EntryMode = 'isVisit' | 'isBill' | 'isOrder';

/** The questions that staff are asked on several pages, with the answer that each button gives. */
const QUESTIONS = {
  isForceBook: {
    title: 'force_book_head_pApp',
    message: 'force_book_msg_would_you_pApp',
    no: ['force_book_cancel_but_pApp', ''],
    yes: ['force_book_continue_but_pApp', 'FORCEAPPT'],
  },
  isVstPrint: {
    title: 'Alert_head_pApp',
    message: 'Do_you_want_to_print_vstLabel_head_pApp',
    no: ['print_vst_no_but_pApp', 'N'],
    yes: ['print_vst_yes_but_pApp', 'Y'],
  },
  isPatientPrint: {
    title: 'Alert_head_pApp',
    message: 'Do_you_want_to_print_patient_label_head_pApp',
    no: ['print_pat_no_but_pApp', 'N'],
    yes: ['print_pat_yes_but_pApp', 'Y'],
  },
} as const;

type Question = keyof typeof QUESTIONS;

type ClinicParams = PageParams<'SearchClinic'>;
/** The single lists of the clinic picker, in the order of its `step`. */
const CLINIC_LISTS = ['clinic', 'practitioner', 'service', 'type', 'billing', 'visitReasons'] as const;
type ClinicList = (typeof CLINIC_LISTS)[number];

/** The shared pickers, with what each gives back; nothing when the user chose nothing. */
@Injectable({ providedIn: 'root' })
export class Pickers {
  private readonly opener = inject(Opener);
  private readonly dialogs = inject(Dialogs);
  private readonly resource = inject(Resource);

  /** One of the rows that the page passes. */
  row<Row extends object>(
    mode: RowMode,
    listData: Row[],
    more: ListParams = {},
    showBackdrop = true,
  ): Promise<Row | undefined> {
    return this.list<Row>(mode, { ...more, listData }, showBackdrop);
  }

  /** An appointment, visit or bill of one of the patients that a search found. */
  entry<Who extends Person>(
    mode: EntryMode,
    listData: PatientEntry<Who>[],
    more: ListParams = {},
  ): Promise<PickedEntry<Who> | undefined> {
    return this.list<PickedEntry<Who>>(mode, { ...more, listData });
  }

  /** "Y", or "FORCEAPPT" for a forced booking, when the user agrees. The question is `about` a patient. */
  async answer(question: Question, about?: About): Promise<string | undefined> {
    const { title, message, no, yes } = QUESTIONS[question];
    const label = (key: LabelKey) => this.resource.label(key);
    const end = `${question === 'isVstPrint' ? ' ' : ''}${label('question_pApp')}`;
    const whom = question === 'isForceBook' ? '' : `\u2068${about?.patientName ?? ''}\u2069${end}`;
    return this.dialogs.ask<string>({
      about,
      title: label(title),
      message: label(message) + whom,
      buttons: [no, yes].map(([text, value]) => ({ text: label(text), value })),
    });
  }

  /** A clinic, or one thing that a clinic offers; `null` when the choice is taken back. */
  async clinic<List extends ClinicList>(
    list: List,
    params: ClinicParams,
  ): Promise<ClinicPickRecord[List] | null | undefined> {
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

  /** What a clinic does for somebody who gets one of its times of today: a service, then a visit type. */
  async service(params: ClinicParams): Promise<Pick<FreeSlot, 'service' | 'visitType'> | undefined> {
    const walk = { ...params, step: 2, multistep: true, fromDiary: true };
    const picked = await this.opener.modal('SearchClinic', walk);
    return picked && 'visit' in picked ? { service: picked.service, visitType: picked.visit } : undefined;
  }

  private async list<Result>(
    mode: RowMode | EntryMode,
    params: PageParams<'PickAppointment'>,
    showBackdrop = true,
  ): Promise<Result | undefined> {
    const look = { showBackdrop };
    return (await this.opener.modal('PickAppointment', { ...params, [mode]: true }, look)) as
      Result | undefined;
  }
}
