import { inject } from '@angular/core';
import { Resource } from '../core/state/resource';
import { pageServer } from '../core/server/server';
import type { PatientInfo } from '../core/records/patient';
import { findPatients } from '../core/records/patient-calls';
import { mobileOf } from '../core/texts/contact';
import { Pickers } from './pick';

/**
 * Looks for a key as it was typed; where nobody has it, in capitals, as hospitals differ in how they keep theirs, or as
 * the mobile number that it is.
 */
export async function inEachWriting<Found>(
  typed: string,
  { default_isd_code: ownCode }: Pick<Resource, 'default_isd_code'>,
  look: (key: string) => Promise<Found[] | undefined>,
): Promise<Found[] | undefined> {
  let found: Found[] | undefined = [];
  for (const key of new Set([typed, mobileOf(typed, ownCode) || typed.toUpperCase()])) {
    if (found?.length === 0) found = await look(key);
  }
  return found;
}

/**
 * Gives a page its way to find a patient: `findPatient = patientFinder()`, then
 * `await this.findPatient(key, (key) => (this.unknown = key))`
 * with an identifier, national id or mobile number. One match is taken, of several the user chooses; it gives
 * nothing when they chose none, or when there is none: the page hears which key nobody has and hands it to the field.
 */
export function patientFinder(): (
  key: string,
  nobody: (key: string) => void,
) => Promise<PatientInfo | undefined> {
  const resource = inject(Resource);
  const server = pageServer();
  const pickers = inject(Pickers);

  return async (typed, nobody) => {
    const key = typed.trim();
    if (!key) return undefined;
    const listData = await inEachWriting(key, resource, async (key) => {
      const reply = await server.ask(findPatients, { key }, { busy: 'searching_srh' });
      return reply && (reply.data ?? []);
    });
    if (!listData) return undefined;
    if (!listData.length) nobody(key);
    if (listData.length < 2) return listData[0];
    return pickers.row('isPickPatient', listData, { title: resource.label('choose_patient_pick') });
  };
}
