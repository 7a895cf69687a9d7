import { inject } from '@angular/core';
import type { PatientInfo } from '../core/records/patient';
import { isOpen, type Visit } from '../core/records/visit';
import { getVisits } from '../core/records/visit-calls';
import { pageServer } from '../core/server/server';
import { Resource } from '../core/state/resource';
import { Pickers } from './pick';

/**
 * Gives a page its way to a patient's open visit: `findVisit = visitFinder()`, then `await this.findVisit(patient)`.
 * The only one is taken, of several the user chooses; it gives nothing when there is none, which the user has been
 * told, or when they chose none.
 */
export function visitFinder(): (patient: PatientInfo) => Promise<Visit | undefined> {
  const resource = inject(Resource);
  const server = pageServer();
  const pickers = inject(Pickers);

  return async (patientInfo) => {
    const { patientId } = patientInfo;
    const sought = { facilityId: resource.facilityId, patientId };
    const reply = await server.ask(getVisits, sought, { busy: 'show_loading_msg' });
    if (!reply) return undefined;
    const encounters = (reply.data ?? []).filter(isOpen);
    if (!encounters.length) resource.showError(resource.label('No_current_visit_for_patient_pApp'));
    if (encounters.length < 2) return encounters[0];
    return (await pickers.entry('isOrder', [{ patientInfo, encounters }]))?.encounter;
  };
}
