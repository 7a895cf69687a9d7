import { handOffOf, type FreeSlot } from './next-step';

const patient = { patientId: '700123', patientName: 'Layla Haddad' };
const aptData = { clinic: 'ENT', time: '10:30' };
const slot: FreeSlot = {
  slot: { time: '10:30', forcedAppoinment: 'Y' },
  dateTime: '2027-01-15T00:00:00+03:00',
  selectedDr: { practId: 'D7', practName: 'Dr Sami' },
  selectedClinic: { clinicCode: 'ENT', clinicName: 'Ear, nose and throat' },
  visitType: { visitTypeCode: 'FU', visitTypeName: 'Follow-up' },
};

describe('a chosen patient is handed on', () => {
  it.each([
    ['to a visit, when nothing was asked for', {}, 'VIS', { patientId: '700123' }],
    [
      'to a visit by appointment',
      { visit: 'VC' as const },
      'VIS',
      { patientId: '700123', actionForApptWalkin: 'QMOPVSTREGBYAPT' },
    ],
    [
      'to the visit of an appointment',
      { next: { step: 'VIS' as const, scope: { aptData } } },
      'VIS',
      { appointment: { apt: aptData, patientInfo: patient } },
    ],
    [
      'to a pending booking',
      { next: { step: 'BAPT' as const, scope: { aptData } } },
      'BAPT',
      { aptData: { ...aptData, patient } },
    ],
    [
      'to a new booking',
      { next: { step: 'BAPT' as const } },
      'BAPT',
      { patientInfo: patient, fromVisit: 'VISIT' },
    ],
    [
      'to whatever else asked',
      { next: { step: 'VISCAN' as const }, slot },
      'VISCAN',
      { patientId: '700123' },
    ],
  ])('%s', (_, search, step, content) => {
    expect(handOffOf(patient, search)).toEqual({ step, content });
  });

  it('to a visit in the free slot of the diary, with its clinic, practitioner and marks', () => {
    expect(handOffOf(patient, { slot }).content).toMatchObject({
      appointment: {
        apt: {
          slot: { forcedAppoinment: 'Y' },
          clinicCode: 'ENT',
          practitionerId: 'D7',
          visitTypeDesc: 'Follow-up',
        },
        patientInfo: patient,
      },
    });
  });
});
