import { inject } from '@angular/core';
import { Resource } from '../core/state/resource';
import { pageServer } from '../core/server/server';
import type { PatientInfo } from '../core/records/patient';
import { findPatients } from '../core/records/patient-calls';
import { Pickers } from './pick';

/**
 * Gives a page its way to find a patient: `findPatient = patientFinder()`, then `await this.findPatient(key)`
 * with an identifier, national id or mobile number. One match is taken, of several the user chooses; it gives
 * nothing when there is none, which the user is told unless the page takes care of it (`nobody`), or when they chose
 * none.
 */
export function patientFinder(): (
  key: string,
  nobody?: (key: string) => void,
) => Promise<PatientInfo | undefined> {
  const resource = inject(Resource);
  const server = pageServer();
  const pickers = inject(Pickers);
  const tellNobody = () => resource.showError(resource.label('No_patient_found_cDep'));

  return async (typed, nobody = tellNobody) => {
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
