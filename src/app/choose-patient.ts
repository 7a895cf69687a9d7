import { inject } from '@angular/core';
import { ageOf } from '../core/dates';
import { Resource } from '../core/resource';
import { Server } from '../core/server';
import type { PatientInfo } from '../core/types';
import { findPatients } from '../pages/patients/patient-calls';
import { Opener } from './pages';

/**
 * Gives a page its way from a typed number to a patient: `choosePatient = patientChooser()`, then
 * `await this.choosePatient(key, 'No patients found')`. The only match is taken, of several the user chooses
 * one; without any, the given text is told. It is nothing when there is no patient in the end.
 */
export function patientChooser(): (key: string, nobody: string) => Promise<PatientInfo | undefined> {
  const resource = inject(Resource);
  const server = inject(Server);
  const opener = inject(Opener);

  return async (key, nobody) => {
    const reply = await server.ask(findPatients, { key }, { busy: 'show_loading_msg', tell: 'all' });
    if (!reply) return undefined;
    const listData = reply.data ?? [];
    if (!listData.length) resource.showError(nobody);
    const patient =
      listData.length > 1
        ? await opener.popover<PatientInfo>(
            'PickAppointment',
            { listData, isPickPatient: true, title: 'Choose patient' },
            { cssClass: 'popover-full-width' },
          )
        : listData[0];
    return patient && { ...patient, age: ageOf(patient.dob) };
  };
}
