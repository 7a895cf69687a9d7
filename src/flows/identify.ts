import { inject } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';
import { patientOf, type Appointment } from '../core/records/appointment';
import { withAge, type PatientInfo } from '../core/records/patient';
import { searchPatients } from '../core/records/patient-calls';
import { pageServer } from '../core/server/server';
import { Resource } from '../core/state/resource';
import { showDate } from '../core/texts/dates';
import { oneLine } from '../core/texts/one-line';
import { knownChooser } from './choose-known';
import { inEachWriting } from './find-patient';
import { HandOff } from './hand-off';

/**
 * Gives a page its way to find out whose appointment it is, where it was booked without a record:
 * `identify = identifier()`, then `const patient = await this.identify(appointment)`. Patients with its mobile number
 * are offered first. Without one of them it gives nothing: the search by name opens, and goes on to the visit itself.
 */
export function identifier(): (appointment: Appointment) => Promise<PatientInfo | undefined> {
  const resource = inject(Resource);
  const server = pageServer();
  const chooseKnown = knownChooser();
  const handOff = inject(HandOff);
  const nav = inject(IonNav);

  return async (appointment) => {
    const { mobile, ...person } = withAge(patientOf(appointment));
    const options = { busy: 'searching_srh', tell: 'failures' } as const;
    const find = async (mobile: string) => {
      const reply = await server.ask(searchPatients, { mobile }, options);
      return reply && (reply.data ?? []);
    };
    const known = mobile ? await inEachWriting(String(mobile), resource, find) : [];
    if (!known) return undefined;
    if (known.length) {
      const detail = oneLine([resource.label('not_registered_mAppt'), mobile]);
      const chosen = await chooseKnown(known, {
        about: { ...person, detail },
        notice: 'same_mobile_vReg',
        other: 'somebody_else_vReg',
      });
      if (!chosen || chosen.patient) return chosen?.patient;
    }
    const { patientName, sex: gender, dob, approxAge } = person;
    await handOff.above(nav, 'SER', {
      next: { step: 'VIS', scope: { aptData: { ...appointment } } },
      // No record would have a birth date that was only reckoned from an age.
      searchContext: { patientName, gender, dob: approxAge ? null : showDate(dob, 'field') },
    });
    return undefined;
  };
}
