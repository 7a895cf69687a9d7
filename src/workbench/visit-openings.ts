import type { PatientInfo } from '../core/records/patient';
import { OpenVisits } from './open-visits';
import type { Opening } from './openings';

const LAYLA = { patientId: '7001207', patientName: 'Layla Haddad', sex: 'F', age: '37Y' };

/** A place in today's diary, for a patient who has no appointment. */
const place = (name: string, slot: object): Opening => ({
  name,
  page: 'VisitRegister',
  as: 'page',
  params: {
    appointment: {
      apt: {
        slot,
        clinicCode: 'CARD1',
        clinicName: 'Cardiology clinic',
        practitionerId: 'D101',
        practitionerName: 'Dr. Huda Mansour',
        serviceCode: 'CONS',
        serviceName: 'Consultation',
        visitTypeCode: 'NEW',
        visitTypeDesc: 'New visit',
      },
      patientInfo: LAYLA,
    },
  },
});

const cover = (name: string, type: PatientInfo['eligibility'], patientInfo: PatientInfo): Opening => ({
  name,
  page: 'EligibleCheckPopPage',
  as: 'popover',
  cssClass: 'popover-full-width',
  params: { type, patientInfo },
});

export const VISIT_OPENINGS: Opening[] = [
  { name: 'Change a visit of today', page: OpenVisits, as: 'page' },
  place('Visit in a free slot of the diary', { time: '11:40' }),
  place('Visit in a taken slot of the diary', { apptTime: '10:00', forcedAppoinment: 'Y' }),
  place('Visit on a full day of the diary', { overBooked: 'Y' }),
  {
    name: 'First visit of somebody insured',
    page: 'VisitRegister',
    as: 'page',
    params: { patientId: LAYLA.patientId, policies: [{ policyNo: 'G-1' }] },
  },
  cover('Policy to be checked', 'POLICY', { ...LAYLA, policyExpiry: '2027-03-05' }),
  cover('Patient who is not covered', 'LOCATE', LAYLA),
];
