import type { Opening } from './openings';

const clinic = { clinicCode: 'GENM1', clinicName: 'General medicine clinic' };

const patientData = {
  firstName: 'Salma',
  familyName: 'Darwish',
  gender: 'F',
  dob: '1991-04-18',
  mobile: '55098123',
  altIdType: 'NATID',
  altId: '29163415555',
  address1: '12 Palm Street',
  pinCodeId: '122101',
  city: 'DOH',
  state: 'DA',
  billingGroup: 'CASH',
};

export const REGISTRATION_OPENINGS: Opening[] = [
  {
    name: 'Register for an appointment',
    page: 'Register',
    as: 'page',
    params: {
      // Has an appointment today, and was never here before.
      search: { firstName: 'Hind', familyName: 'Al-Naimi', gender: 'F', dob: '1994-03-18' },
      next: {
        step: 'VIS',
        scope: { aptData: { ...clinic, facilityId: '10', appointmentNo: '500120', mobile: '55907712' } },
      },
    },
  },
  {
    name: 'Register for a free slot',
    page: 'Register',
    as: 'page',
    params: {
      search: {
        firstName: 'ليلى',
        mobile: '55990011',
        slotData: {
          slot: { time: '10:20' },
          dateTime: '2027-01-01T10:20:00',
          selectedDr: { practId: 'D109', practName: 'Dr. Yusuf Darwish' },
          selectedClinic: clinic,
        },
      },
    },
  },
  { name: 'Types of documents', page: 'InsuranceGroup', params: { docTypes: true } },
  {
    name: 'Insurer, from its group on',
    page: 'InsuranceGroup',
    params: { facilityId: '10' },
  },
  { name: 'Registration charge', page: 'FinancialDetails', as: 'page', params: { patientData } },
  {
    name: 'No registration charge',
    page: 'FinancialDetails',
    as: 'page',
    params: { patientData: { ...patientData, billingGroup: 'FREE' } },
  },
];
