import type { Type } from '@angular/core';
import type { Opening as PageOpening, PageParams } from '../app/pages';
import type { Resource } from '../core/state/resource';
import type { Params } from '../core/state/types';
import type { Choosing } from '../widgets/chooser';
import { APPOINTMENT_OPENINGS } from './appointment-openings';
import { CALENDAR_OPENINGS } from './calendar-sample';
import { CLINIC_OPENINGS } from './clinic-openings';
import { FORM_OPENINGS } from './form-openings';
import { ManyFields } from './many-fields';
import { MESSAGE_OPENINGS } from './message-openings';
import { ORDER_OPENINGS } from './order-openings';
import { PAYMENT_OPENINGS } from './payment-openings';
import { REGISTRATION_OPENINGS } from './registration-openings';
import { TASK_OPENINGS } from './task-openings';
import { VISIT_OPENINGS } from './visit-openings';
import { ACTIONS, BILLS, ENTRIES, MANY_PATIENTS, PATIENTS, REASONS } from './samples';

/** A page by its name, or a sample that only the workbench has. */
export type Opening = (PageOpening | { page: Type<unknown>; params?: Params }) & {
  name: string;
  /** How it opens: over the list (usual), as a popover in the middle, or as a page of its own. */
  as?: 'popover' | 'page';
  cssClass?: string;
  /** Settings of the facility that it depends on. */
  settings?: Partial<Resource>;
};

const list = (name: string, params: PageParams<'PickAppointment'>): Opening => ({
  name,
  page: 'PickAppointment',
  params,
});

/** A list to choose from, as a page would make it up. */
const choice = <Row>(name: string, choosing: Choosing<Row>): Opening => ({
  name,
  page: 'Choose',
  params: { choosing: choosing as unknown as Choosing<never> },
});
const reason = ({ value }: (typeof REASONS)[number]) => ({ text: value });

export const OPENINGS: Opening[] = [
  choice('A reason that can be taken back', {
    title: 'Reason',
    rows: REASONS,
    reads: reason,
    chosen: { code: '2' },
    none: 'No reason',
    soFar: 'Skin clinic · Dr. Noor Saleh',
    about: PATIENTS[0],
  }),
  choice('Three hundred rows', {
    title: 'Choose patient',
    rows: Array.from({ length: 300 }, (_, at) => ({ no: at + 1 })),
    reads: ({ no }) => ({ text: `Patient ${no}`, detail: `${7001000 + no}` }),
    chosen: { no: 3 },
  }),
  list('Patients, mark one', { isSingle: true, title: 'Choose patient', listData: PATIENTS }),
  list('Forty patients, mark one', { isSingle: true, title: 'Choose patient', listData: MANY_PATIENTS }),
  list('Patients, tap one', { isPickPatient: true, title: 'Choose patient', listData: PATIENTS }),
  list('Reasons', { isReason: true, title: 'Reason for cancellation', listData: REASONS }),
  list('One reason', { isReason: true, title: 'Reason for discount', listData: REASONS.slice(0, 1) }),
  list('Bills of a period', {
    isPickBill: true,
    title: 'Choose Bill',
    listData: BILLS,
    dtm: { start: '2027-01-01T12:00:00', end: '2027-01-07T12:00:00' },
  }),
  list('Patients across hospitals', { singleCross: true, title: 'Choose patient', listData: ENTRIES }),
  list('Appointments', { isVisit: true, listData: ENTRIES }),
  list('Appointment of one patient', { isVisit: true, listData: ENTRIES.slice(0, 1) }),
  list('Visits and unsettled bills', { isBill: true, listData: ENTRIES }),
  list('Visits to order for', { isOrder: true, listData: ENTRIES }),
  list('Active visits', { isActive: true, listData: ENTRIES }),
  { name: 'Device id', page: 'FlagMore', params: { type: 'MYDEVICE' } },
  {
    name: 'Order priority',
    page: 'FlagMore',
    params: { type: 'ORDER' },
  },
  { name: 'Patient options', page: 'FlagMore', params: { type: 'PATOPTIONS' } },
  {
    name: 'Order options',
    page: 'FlagMore',
    params: { type: 'ORDEROPTIONS', about: { ...PATIENTS[0], detail: 'Blood count, 02 Jan 2027' } },
  },
  {
    name: 'Settled bill options',
    page: 'FlagMore',
    params: { type: 'BILLOPTIONS', data: { billNo: 'B-1001', receiptNo: 'RC-7', episodeType: 'O' } },
  },
  {
    name: 'Unsettled bill options',
    page: 'FlagMore',
    params: { type: 'UNSETBILLOPTIONS', data: { billNo: 'B-1002', episodeType: 'O' } },
  },
  {
    name: 'Diary actions',
    page: 'QueueMore',
    params: { moreList: ACTIONS, about: PATIENTS[1] },
  },
  { name: 'One action', page: 'QueueMore', params: { moreList: ACTIONS.slice(0, 1) } },
  {
    name: 'Forty actions',
    page: 'QueueMore',
    params: { moreList: Array.from({ length: 40 }, (_, index) => ACTIONS[index % ACTIONS.length]!) },
  },
  ...CLINIC_OPENINGS,
  ...APPOINTMENT_OPENINGS,
  ...CALENDAR_OPENINGS,
  { name: 'A hundred fields', page: ManyFields },
  ...MESSAGE_OPENINGS,
  ...ORDER_OPENINGS,
  ...FORM_OPENINGS,
  ...PAYMENT_OPENINGS,
  ...REGISTRATION_OPENINGS,
  ...TASK_OPENINGS,
  ...VISIT_OPENINGS,
];
