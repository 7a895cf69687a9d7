import { inject } from '@angular/core';
import { readAppointment } from '../../core/records/appointment';
import type { BookingRequest, BookingResult, confirmAppointment } from '../../core/records/appointment-calls';
import type { About } from '../../core/screen/about';
import { Resource } from '../../core/state/resource';
import { showDate } from '../../core/texts/dates';
import { deed } from '../../flows/deed';
import { isAsSent, whatCame } from './book-appointment/booking';

/**
 * Gives a page its way to book once: `bookings = booker(confirmAppointment, () => this.patient, (sent) => …)`, then
 * `await this.bookings.book(body)`, which gives the appointment. Without one, the user has been told why; as long as
 * the answer is missing (`isUnclear`), only the same booking can be tried again. `listed` loads the appointments among
 * which it stands, if it was done.
 */
export function booker(
  call: typeof confirmAppointment,
  about: () => About | undefined,
  listed: (sent: BookingRequest) => Promise<object[] | undefined>,
) {
  const resource = inject(Resource);
  const standing = async (sent: BookingRequest) => {
    const rows = (await listed(sent))?.map(readAppointment);
    const found = rows?.find((appointment) => isAsSent(appointment, sent));
    return (
      found && { status: 'SUCCESS', data: { ...found, status: 'S', apptRefNumber: found.appointmentNo } }
    );
  };
  const confirming = deed(call, about, {
    of: ({ apptRefNumber, clinicCode, practitionerId }) => [apptRefNumber, clinicCode, practitionerId],
    reads: ({ date, time }) => [showDate(date), time].filter(Boolean).join(' '),
    busy: 'booking_bappt',
    place: 'place_appointments_bappt',
    standing,
  });
  return {
    get isUnclear(): boolean {
      return confirming.isUnclear;
    },
    async book(body: BookingRequest): Promise<BookingResult | 'running' | undefined> {
      const saved = await confirming.do(body);
      if (saved.end === 'running') return 'running';
      if (saved.end !== 'done') return undefined;
      const { sent } = saved;
      let { data } = saved.reply;
      if (whatCame(data) === 'refused') data = (await standing(sent))?.data ?? data;
      const came = whatCame(data);
      if (came === 'booked') return { appointmentDate: sent.date, appointmentTime: sent.time, ...data! };
      // The same booking again gives the one that stands.
      if (came === 'unclear') confirming.doubt(sent);
      else resource.showError(`${resource.label('Apt_status_bAPPt')}${data?.status ?? ''}`);
      return undefined;
    },
  };
}
