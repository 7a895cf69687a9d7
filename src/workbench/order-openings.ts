import type { Opening } from './openings';
import { PATIENTS } from './samples';

const section = (domainCode: string, selected: string, dropdownOptionSelected?: string) => ({
  type: dropdownOptionSelected ? ('timePeriod' as const) : ('text' as const),
  codify: 'Y',
  domainCode,
  selected,
  dropdownOptionSelected,
});

export const ORDER_OPENINGS: Opening[] = [
  { name: 'Work without a patient', page: 'DirectivesModal', params: { nonPatient: true } },
  {
    name: 'Directive cart',
    page: 'DirectiveCart',
    params: {
      patient: { patientId: PATIENTS[0]!.patientId, encounterId: 5001, patientInfo: PATIENTS[0] },
      checkDuplicate: false,
      directives: {
        directiveCode: 'PRES',
        name: 'Prescriptions',
        localName: [{ locale: 'ar', name: 'الوصفات' }],
        allowMultiple: true,
        directiveControls: { isPrescription: 'Y', duplicateCheck: 'Y' },
        concepts: [
          {
            id: 'M1',
            label: 'Paracetamol 500 mg tablet',
            selected: true,
            noteMandatory: true,
            noteContent: {
              topics: [
                {
                  topic: 'Prescription',
                  sections: [
                    section('PRESDOSE', '1 tablet'),
                    section('PRESROUTE', 'By mouth'),
                    section('PRESFRQ', 'Three times a day'),
                    section('PRESDAYS', '5', 'Days'),
                    section('PRESRMKS', 'After meals'),
                  ],
                },
              ],
            },
            old: {
              catalogCode: 'M1',
              startDateTime: '2026-12-28T08:05:00',
              orderedAt: '2026-12-28T08:05:00',
              orderedByName: 'Dr. Huda Saleh',
              lineOrderStatusText: 'Ordered',
            },
          },
          {
            id: 'M2',
            label: 'Vitamin D drops',
            selected: true,
            noteContent: { topics: [{ topic: 'Drops', sections: [section('', '5 drops')] }] },
          },
          { id: 'M3', label: 'Not chosen' },
        ],
      },
    },
  },
];
