import dayjs from 'dayjs';
import type { PageParams } from '../app/pages';
import { readAppointment } from '../core/records/appointment';
import type { Opening } from './openings';

const clinic = { clinicCode: 'GENM1', clinicName: 'General medicine clinic', specialityCode: 'GENM' };
const selectedDr = {
  practId: 'D109',
  practName: 'Dr. Yusuf Darwish',
  practitionerId: 'D109',
  practitionerName: 'Dr. Yusuf Darwish',
  availDays: [],
};

const GENERAL = { specialityCode: 'GENM', longDesc: 'General medicine' };
const LAYLA = { patientId: '7001207', patientName: 'Layla Haddad', sex: 'F', dob: '1989-11-05' };

/** A place on the diary, so many days from today. */
const place = (name: string, days: number, params: PageParams<'BookAppointment'>): Opening => ({
  name,
  page: 'BookAppointment',
  as: 'page',
  params: { clinic, selectedDr, selectedDate: dayjs().add(days, 'day').format(), ...params },
});

/** One of tomorrow, as the practice hospital knows it from its start. */
const MAYAS = readAppointment({
  apptRefno: '500103',
  appointmentDate: dayjs().add(1, 'day').format('YYYY-MM-DD'),
  apptTime: '09:20',
  facilityId: '10',
  facilityName: 'City General Hospital',
  specialityCode: 'CARD',
  specialityName: 'Cardiology',
  clinicCode: 'CARD1',
  clinicName: 'Cardiology clinic',
  practitionerId: 'D101',
  practitionerName: 'Dr. Huda Mansour',
  visitTypeCode: 'EMG',
  visitTypeDesc: 'Urgent visit',
  patientId: '7001277',
  patientName: 'Maya Khoury',
  gender: 'F',
  dateOfBirth: '2001/08/09',
});

export const APPOINTMENT_OPENINGS: Opening[] = [
  place('Book a free slot of the diary', 1, { time: '09:00', bookingType: 'NBOOK' }),
  place('Book a taken slot of the diary', 1, { time: '08:20', bookingType: 'FBOOK' }),
  place('Over-book a day of the diary', 3, { bookingType: 'OBOOK' }),
  {
    name: 'Move an appointment',
    page: 'BookAppointment',
    as: 'page',
    params: { reschedule: MAYAS },
  },
  {
    name: 'Move an appointment within its hospital',
    page: 'AcrossHospitalAppt',
    as: 'page',
    params: { patientId: MAYAS.patientId, reschedule: MAYAS },
  },
  {
    name: 'Appointment for a visit',
    page: 'BookAppointment',
    params: { from: 'VISIT', clinic, patientInfo: LAYLA },
  },
  {
    name: 'Speciality, day, hospital and practitioner',
    page: 'SearchSpeciality',
    params: { multistep: true },
  },
  {
    name: 'Day and hospital',
    page: 'SearchSpeciality',
    params: {
      multistep: true,
      step: 1,
      speciality: GENERAL,
      date: dayjs().add(40, 'day').format('YYYY-MM-DD'),
    },
  },
  {
    name: 'Practitioner of a hospital',
    page: 'SearchSpeciality',
    params: {
      multistep: true,
      step: 2,
      speciality: GENERAL,
      hospital: { facilityId: '10', longName: 'City General Hospital' },
    },
  },
  { name: 'Diary', page: 'ManageAppointmentNew', as: 'page' },
  { name: 'Clinic filter', page: 'ClinicFilter' },
  { name: 'Speciality filter', page: 'ClinicFilter', params: { fromSpec: true } },
];
