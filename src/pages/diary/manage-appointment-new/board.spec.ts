import type { AvailabilityRow } from '../../../core/records/appointment-calls';
import { Board, type DiaryEntry } from './board';

const DAY = '2027-01-04';
const row = (practitionerId: string, date: string, slots = '', more: Partial<AvailabilityRow> = {}) => ({
  ...{ date, practitionerId, practitionerName: `Dr. ${practitionerId}`, slots },
  ...more,
});
const availability = [
  row('D1', DAY, '10:00-10:20,10:20-10:40', { slotsBookedCount: 2, availableForcedBookingSlots: 1 }),
  row('D2', '2027-01-05', '08:00-08:20'),
  row('D3', DAY, '', { slotsBookedCount: 1, availableOverBookingSlots: 1 }),
];
const at = (
  appointmentNo: string,
  appointmentTime: string,
  bookingType = 'NBOOK',
  practitionerId = 'D1',
) => ({
  ...{ appointmentNo, appointmentTime, bookingType, practitionerId, patientName: `P${appointmentNo}` },
});
const visit = (encounterId: string, more: object) => ({
  ...{ encounterId, patientId: 7, attendPractitionerId: 'D1', visitStatusCode: '01', ...more },
});
const rows = {
  availability,
  appointments: [
    at('3', '09:00', 'FBOOK'),
    { ...at('1', '09:00'), apptBookedBy: 'Amina' },
    { ...at('2', '09:20'), encounterId: 'E9' },
    at('4', '20:00', 'OBOOK', 'D3'),
    at('5', '08:00', 'NBOOK', 'D4'),
  ],
  visits: [
    visit('E1', { appointmentNo: 1, appointmentTime: '09:00', patientName: 'Here' }),
    visit('E2', { patientName: 'Without a time' }),
    visit('E3', {
      appointmentTime: '10:00',
      bookingType: 'FBOOK',
      patientName: 'Forced into what is free now',
    }),
    visit('E9', {
      appointmentNo: 2,
      appointmentTime: '09:20',
      visitStatusCode: '99',
      patientName: 'Cancelled',
    }),
  ],
};

const names = (entries: DiaryEntry[]) => entries.map((entry) => entry.row.patientName);

function boardOf(practitionerId: string, now = new Date(`${DAY}T07:00`)) {
  const board = new Board();
  board.take(DAY, rows, now);
  board.choose(board.find(practitionerId)!);
  return board;
}

it('shows everybody once, the one who has the time before those who were forced in', () => {
  const { day } = boardOf('D1');
  expect(day!.slots.map(({ time, isFree, entries }) => [time, isFree, names(entries)])).toEqual([
    ['09:00', false, ['Here', 'P3']],
    ['09:20', false, ['P2']],
    ['10:00', true, ['Forced into what is free now']],
    ['10:20', true, []],
  ]);
  const [here] = day!.slots[0]!.entries;
  expect([here!.visit?.encounterId, here!.row.apptBookedBy]).toEqual(['E1', 'Amina']);
});

it('tells a day off from a full day, and knows who has patients without a schedule', () => {
  const board = boardOf('D2');
  expect([board.day!.places, board.day!.slots]).toEqual([undefined, []]);
  board.choose(board.find('D3')!);
  expect([names(board.day!.overBooked), board.day!.overBookedLimit]).toEqual([['P4'], 2]);
  board.choose(board.find('D4')!);
  expect(board.day!.slots.map(({ entries }) => names(entries))).toEqual([['P5']]);
});

it('keeps the practitioner from day to day, and nobody of the day before', () => {
  const board = boardOf('D1');
  board.emptyDay();
  expect([board.day, board.practitioners, board.practitioner?.practId]).toEqual([undefined, [], 'D1']);
  board.take('2027-01-05', { availability: [availability[1]!] });
  expect([board.practitioner?.practId, board.day!.places, board.day!.slots]).toEqual(['D1', undefined, []]);
});

it('offers no time that has begun', () => {
  const board = boardOf('D1', new Date(`${DAY}T10:00`));
  const free = () => board.day!.slots.filter(({ isFree }) => isFree).map(({ time }) => time);
  expect(free()).toEqual(['10:00', '10:20']);
  board.update(new Date(`${DAY}T10:01`));
  expect(free()).toEqual(['10:20']);
});
