import assert from 'node:assert/strict';
import { test } from 'node:test';
import dayjs from 'dayjs';
import { book } from '../practice/appointments-book';
import en from '../src/assets/locale/en.json';
import { deskForTests } from './phone';

const desk = await deskForTests('workbench');
const { hospital } = desk;
const phone = await desk.phone({ language: 'en' });

const dayAfter = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD');
const tap = (name: string | RegExp) => phone.getByRole('button', { name, exact: true }).click();
const see = (text: string) => phone.getByText(text).waitFor();
const lastAsked = () => hospital.received('/confirmAppointment').at(-1)!.body;
const findLayla = async () => {
  await phone.getByLabel(en.patient_identifier_srh).fill('7001207');
  await phone.keyboard.press('Enter');
};

test('an appointment that moves keeps its number and frees its slot', async () => {
  const moved = hospital.world.appointments.find(({ appointmentNo }) => appointmentNo === '500103')!;
  await tap('Move an appointment');
  await see(`${en.until_now_bappt} ${dayjs().add(1, 'day').format('ddd DD MMM YYYY')} 09:20`);
  await tap('16:40');
  await tap(en.move_bappt);
  await see(en.Appointment_Update_success_alrt_title_bAPPt);
  await see('500103');
  assert.deepEqual([moved.date, moved.time], [dayAfter(1), '16:40']);
  await tap(en.Alert_ok_button_bAPPt);
});

test('a free slot of the diary that a colleague takes is not forced; a taken one is', async () => {
  const place = { facilityId: '10', clinicCode: 'GENM1', practitionerId: 'D109', visitTypeCode: 'NEW' };
  const colleague = { ...place, date: dayAfter(1), time: '09:00', patientId: '7001200' };
  book(hospital.world, hospital.world.staff[3]!, colleague);
  await tap('Book a free slot of the diary');
  await tap('Follow-up');
  await see(en.time_has_gone_bappt);
  await tap(en.back_header);

  await tap('Book a taken slot of the diary');
  await tap('Follow-up');
  await see(en.forced_bappt);
  await findLayla();
  await tap(en.book_bappt);
  await see(en.Appointment_book_success_alrt_title_bAPPt);
  assert.deepEqual([lastAsked()['time'], lastAsked()['bookingType']], ['08:20', 'FBOOK']);
  await tap(en.Alert_ok_button_bAPPt);
});

test('a visit gets the appointment that was booked for it, however the result is closed', async () => {
  // Slots that have begun are gone.
  await phone.clock.setFixedTime(`${dayAfter(0)}T07:00:00`);
  await tap('Appointment for a visit');
  await phone.locator('section', { hasText: 'Darwish' }).getByRole('button').first().click();
  await tap('Follow-up');
  await tap('08:20');
  await tap(en.book_bappt);
  await see(en.Appointment_book_success_alrt_title_bAPPt);
  await tap(en.close_modal);
  const shown = phone.getByRole('status', { name: 'Appointment for a visit' }).filter({ hasText: /\S/ });
  const result = JSON.parse((await shown.textContent())!) as Record<string, unknown>;
  const { appointmentNo, patientId, clinicCode, serviceCode, allowPracChange } = result;
  assert.deepEqual(
    [appointmentNo, patientId, clinicCode, serviceCode, allowPracChange],
    [hospital.world.appointments.at(-1)!.appointmentNo, '7001207', 'GENM1', 'CONS', true],
  );
});
