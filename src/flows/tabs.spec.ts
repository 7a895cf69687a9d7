import { startTab } from './tabs';

const segementList = ['ACT', 'DIA', 'MES', 'TAS', 'PRE'].map((code) => ({ code, name: code }));
const noMessages = { allowViewMessage: 'N' };

it.each([
  ['nothing chosen', undefined, {}, 'HomePage'],
  ['the second screen', 'DIA', {}, 'ManageAppointmentNew'],
  ['a screen after a hidden tab', 'TAS', noMessages, 'Todo'],
  ['a hidden tab', 'MES', noMessages, 'HomePage'],
  ['a screen that is no longer offered', 'OLD', {}, 'HomePage'],
])('the first tab with %s', (_, code, controls, page) => {
  const defaultScreen = code ? { code, name: code } : undefined;
  expect(startTab({ controls, defaultScreen, segementList }).page).toBe(page);
});
