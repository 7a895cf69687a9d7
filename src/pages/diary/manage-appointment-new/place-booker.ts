import { inject } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';
import { patientOf, type Appointment, type BookingType } from '../../../core/records/appointment';
import type { Clinic } from '../../../core/records/master-calls';
import { Resource } from '../../../core/state/resource';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';
import { HandOff } from '../../../flows/hand-off';
import { Pickers } from '../../../flows/pick';
import type { BoardPractitioner } from './board';

/** A place in a practitioner's day that somebody is to get; without a time on top of a full day. */
export interface Place {
  bookingType: BookingType;
  time?: string;
}

interface Where {
  clinic: Clinic;
  /** YYYY-MM-DD */
  date: string;
  practitioner: BoardPractitioner;
}

/** What a visit is told of its place. */
const slotOf = ({ bookingType, time }: Place) =>
  ({ NBOOK: { time }, FBOOK: { time, forcedAppoinment: 'Y' }, OBOOK: { overBooked: 'Y' } })[bookingType];

/**
 * Gives the diary its ways to put somebody into a day: `booker.book(where, place)`, and `booker.force(where, entry)`,
 * which asks first whether they may share the time of somebody else. A place of today is for a patient who is here
 * and becomes a visit; one of another day becomes an appointment.
 */
export function placeBooker() {
  const resource = inject(Resource);
  const nav = inject(IonNav);
  const handOff = inject(HandOff);
  const pickers = inject(Pickers);

  const book = async ({ clinic, date, practitioner: selectedDr }: Where, place: Place): Promise<void> => {
    if (date !== showDate(new Date(), 'day'))
      return handOff.above(nav, 'BAPT', { ...place, clinic, selectedDr, selectedDate: date });
    const service = await pickers.service({
      facilityId: resource.facilityId,
      clinicCode: clinic.clinicCode,
      soFar: oneLine([place.time, selectedDr.practName]),
    });
    if (!service) return;
    const params = { ...service, slot: slotOf(place), dateTime: date, selectedDr, selectedClinic: clinic };
    await handOff.above(nav, 'SER', { params });
  };

  /** Only the time of the entry counts, never its number or patient. */
  const force = async (where: Where, entry: Appointment): Promise<void> => {
    const { appointmentTime: time, practitionerName } = entry;
    const about = { ...patientOf(entry), detail: oneLine([time, practitionerName]) };
    if ((await pickers.answer('isForceBook', about)) === 'FORCEAPPT')
      await book(where, { bookingType: 'FBOOK', time });
  };

  return { book, force };
}
