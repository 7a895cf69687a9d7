import type { Opening } from './openings';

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

/** Pages that no other page opens. */
export const DEPOSIT_OPENINGS: Opening[] = [
  { name: 'Registration charge', page: 'FinancialDetails', as: 'page', params: { patientData } },
  {
    name: 'No registration charge',
    page: 'FinancialDetails',
    as: 'page',
    params: { patientData: { ...patientData, billingGroup: 'FREE' } },
  },
];
