import { clearChoices } from './filter-sheet';

it('takes every choice back, and leaves the rest as it was', () => {
  const data = {
    groupType: 'segment',
    selectedGroup: 'Patient',
    group: [{ name: 'Patient', item: 'patientId' }],
    sort: [{ name: 'Time', selected: true }],
    sortBy: { name: 'Time', selected: true },
    filter: [
      { type: 'segment', selected: 'List', options: [{ name: 'List' }] },
      { type: 'button', options: [{ name: 'Mine', selected: true }, { name: 'Late' }] },
      { type: 'tags', options: [{ name: 'Urgent', selected: true }, { name: 'Routine' }] },
    ],
  };
  clearChoices(data);
  expect(data).toEqual({
    groupType: 'segment',
    group: [{ name: 'Patient', item: 'patientId', selected: false }],
    sort: [{ name: 'Time', selected: false }],
    sortBy: {},
    filter: [
      { type: 'segment', options: [{ name: 'List' }] },
      {
        type: 'button',
        options: [
          { name: 'Mine', selected: false },
          { name: 'Late', selected: false },
        ],
      },
      { type: 'tags', options: [{ name: 'Urgent', selected: false }, { name: 'Routine' }] },
    ],
  });
});
