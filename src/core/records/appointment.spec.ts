import { readAppointment } from './appointment';

it('reads an appointment under any of its names, the own one first', () => {
  const row = {
    apptId: 12,
    appointmentTime: '09:20',
    time: '10:00',
    attendPractitionerId: 'D1',
    gender: null,
  };
  expect(readAppointment(row)).toMatchObject({
    appointmentNo: 12,
    appointmentTime: '09:20',
    practitionerId: 'D1',
  });
});
