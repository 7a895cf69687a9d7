import { centralCall } from '../../core/server/call';
import type { Key } from '../../core/state/types';

export interface Speciality {
  specialityCode: string;
  longDesc: string;
}

export const getSpecialities = centralCall<object, Speciality[]>('method_user', '/specialities', {
  method: 'GET',
  locale: false,
});

export interface Hospital {
  facilityId: Key;
  shortName?: string;
  longName: string;
}

/** The hospitals that offer a speciality. */
export const getHospitals = centralCall<{ specialityCode: string }, Hospital[]>(
  'method_user',
  '/specialities/facility/:specialityCode',
  { method: 'GET', locale: false },
);
