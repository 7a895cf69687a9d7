import { inject } from '@angular/core';
import { Resource } from '../core/state/resource';
import { pageServer } from '../core/server/server';
import type { PatientInfo } from '../core/records/patient';
import { findPatients } from '../core/records/patient-calls';
import { Pickers } from './pick';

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
    const key = typed.trim().toUpperCase();
    if (!key) return undefined;
    const reply = await server.ask(findPatients, { key }, { busy: 'searching_srh' });
    if (!reply) return undefined;
    const listData = reply.data ?? [];
    if (!listData.length) nobody(key);
    if (listData.length < 2) return listData[0];
    return pickers.row('isPickPatient', listData, { title: resource.label('choose_patient_pick') });
  };
}
