import { inject } from '@angular/core';
import type { PatientInfo } from '../core/records/patient';
import { printPatientLabel } from '../core/records/patient-calls';
import { Dialogs } from '../core/screen/dialogs';
import { pageServer } from '../core/server/server';
import { Resource } from '../core/state/resource';
import { device } from '../platform/device';
import { Pickers } from './pick';

/**
 * Gives a page its way to print a label for a patient or their visit: `printLabel = labelPrinter()`, then
 * `await this.printLabel('isPatientPrint', patient)`, which asks first.
 */
export function labelPrinter(): (
  label: 'isPatientPrint' | 'isVstPrint',
  patient: PatientInfo,
) => Promise<void> {
  const resource = inject(Resource);
  const server = pageServer();
  const dialogs = inject(Dialogs);
  const pickers = inject(Pickers);

  return async (label, patient) => {
    if ((await pickers.answer(label, patient)) !== 'Y') return;
    const { patientId, facilityId = resource.facilityId } = patient;
    const deviceId = await device.uuid();
    const wish = { facilityId, deviceId, reportId: '', info: { patientId } } as const;
    const { end } = await server.save(printPatientLabel, wish);
    if (end === 'done') await dialogs.toast(resource.label('label_is_printing_sR'));
  };
}
