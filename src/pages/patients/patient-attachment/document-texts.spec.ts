import { dateLine, numberLine } from './document-texts';

describe('the lines of a stored document', () => {
  it.each([
    [{ docNum: 'A123', issPlace: 'Doha' }, 'A123, Doha'],
    [{ docNum: 'A123' }, 'A123'],
    [{ issPlace: 'Doha' }, 'Doha'],
    [{}, ''],
  ])('number and place of %j', (document, line) => expect(numberLine(document)).toBe(line));

  it.each([
    [{ issDate: '2020-03-05T00:00:00', exDate: '2030-03-04' }, '05-Mar-2020 - 04-Mar-2030'],
    [{ exDate: '2030-03-04' }, ' - 04-Mar-2030'],
    [{ issDate: 'soon', exDate: '2030-03-04' }, ' - 04-Mar-2030'],
    [{}, ''],
  ])('dates of %j', (document, line) => expect(dateLine(document)).toBe(line));
});
