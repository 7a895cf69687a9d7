import { countUnread, readUpTo, type TeamMessage } from './team-messages';

const written = (personId: string | number, dateTime: string) => ({ personId, dateTime }) as TeamMessage;

const MESSAGES = [
  written('P1', '2027-01-01T20:00:00'),
  written('P1', '2027-01-02T08:00:00'),
  written(7, '2027-01-02T08:30:00'),
  written('P2', '2027-01-02T09:00:00.500'),
];

it.each([
  ['everything of today without a time', undefined, 'P9', 3],
  ['nothing that they wrote themselves', undefined, '7', 2],
  ['what came after the time', '2027-01-02T08:00:09', 'P9', 2],
  ['what came before today, too', '2027-01-01T12:00:00', 'P9', 4],
  ['nothing after the newest', '2027-01-02T09:00:00', 'P9', 0],
])('a user has yet to read %s', (_, readAt, reader, count) => {
  const noon = new Date('2027-01-02T12:00:00');
  expect(countUnread(MESSAGES, reader, readAt, noon)).toBe(count);
});

it.each([
  ['one read others before', [written('P1', '2027-01-02T08:00:00')]],
  ['nobody else had written', []],
])('what came before an own message, but not to the screen, is new where %s', (_, earlier) => {
  const own = written('P9', '2027-01-02T09:30:00');
  const readAt = readUpTo([...earlier, own], 'P9');
  const urgent = written('P2', '2027-01-02T09:00:00');
  expect(countUnread([...earlier, urgent, own], 'P9', readAt, new Date('2027-01-03T08:00:00'))).toBe(1);
});
