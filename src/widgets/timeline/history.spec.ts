import { byYear, iconOf, withPage } from './history';

const at = (day: string, encounterId?: string) => ({ visitDateTime: `${day}T09:00:00`, encounterId });

describe("a patient's history", () => {
  it('puts neighbours of the same year under one heading, across pages', () => {
    const first = [at('2024-05-01', 'E4'), at('2024-02-01', 'E3')];
    const second = [at('2024-02-01', 'E3'), at('2024-01-09', 'E2'), at('2023-07-01', 'E1'), at('2024-01-01')];
    expect(byYear(withPage(first, second)).map(({ year, visits }) => [year, visits.length])).toEqual([
      ['2024', 3],
      ['2023', 1],
      ['2024', 1],
    ]);
  });

  it.each([
    [{ appointmentNo: 'A1', encounterId: 'E1', visitStatusDesc: 'DNA' }, 'calendar_tick'],
    [{ encounterId: 'E1' }, 'op'],
    [{ appointmentNo: 'A1', visitStatusDesc: 'DNA' }, 'calendar_red'],
    [{ appointmentNo: 'A1', visitStatusDesc: 'dna' }, undefined],
    [{ appointmentNo: 'A1', visitStatusDesc: 'FUTURE APPOINTMENT' }, 'calendar_up'],
    [{ appointmentNo: 'A1' }, undefined],
    [{ visitStatusDesc: 'DNA' }, undefined],
  ])('marks %o with %s', (visit, picture) => {
    expect(iconOf({ visitDateTime: '', ...visit })?.picture).toBe(picture);
  });
});
