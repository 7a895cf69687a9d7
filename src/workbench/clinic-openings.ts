import type { PageParams } from '../app/pages';
import type { Opening } from './openings';

const VISIT_REASONS = [
  { code: 'PAIN', value: 'Pain' },
  { code: 'CHECK', value: 'Check-up' },
];

const picker = (name: string, params: PageParams<'SearchClinic'>): Opening => ({
  name,
  page: 'SearchClinic',
  params: { facilityId: '10', ...params },
});

/** One list of a clinic. */
const step = (name: string, step: number, params?: PageParams<'SearchClinic'>) =>
  picker(name, { clinicCode: 'CARD1', multistep: true, step, ...params });

/** The whole walk, for a patient who is at the cardiology clinic already. */
const walk = (name: string, lockClinic?: string): Opening => ({
  ...picker(name, {
    multistep: true,
    lockPrac: [{ clinicCode: 'CARD1', specialityCode: 'CARD' }],
    visitCreateReason: VISIT_REASONS,
  }),
  settings: { lockClinic },
});

export const CLINIC_OPENINGS: Opening[] = [
  picker('Clinic', {}),
  picker('Speciality', { fromSpec: true }),
  step('Practitioner', 1),
  step('Service', 2),
  step('Visit type', 3),
  step('Only visit type', 3, { clinicCode: 'VACC1' }),
  step('Billing group', 4, { billingType: 'O' }),
  step('Non-billing group', 4, { billingType: 'O', nonBilling: true }),
  step('Visit reason', 5, { visitCreateReason: VISIT_REASONS }),
  picker('Contact reason', { master: 'REVICEVSTREASON' }),
  step('Diary booking', 2, { clinicCode: 'VACC1', fromDiary: true }),
  walk('Visit'),
  walk('Visit, warned of active ones', 'W'),
  walk('Visit, locked by active ones', 'E'),
];
