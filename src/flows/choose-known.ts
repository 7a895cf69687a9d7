import { inject } from '@angular/core';
import type { PatientInfo } from '../core/records/patient';
import { ageAndSex, type About } from '../core/screen/about';
import { Resource } from '../core/state/resource';
import { showDate } from '../core/texts/dates';
import type { LabelKey } from '../core/texts/labels';
import { oneLine } from '../core/texts/one-line';
import { chooser } from './choose';

/**
 * Gives a page its way to ask whether somebody is one of the patients who may be them: `chooseKnown = knownChooser()`,
 * then `const chosen = await this.chooseKnown(patients, { about, notice, other })`. `chosen.patient` is missing for
 * somebody else, whom `other` names; a closed list gives nothing.
 */
export function knownChooser() {
  const resource = inject(Resource);
  const choose = chooser();
  return (
    patients: readonly PatientInfo[],
    { about, notice, other }: { about: About; notice: LabelKey; other: LabelKey },
  ) =>
    choose<{ patient?: PatientInfo }>({
      title: resource.label('choose_patient_pick'),
      about,
      notice: resource.label(notice),
      rows: [...patients.map((patient) => ({ patient })), {}],
      reads: ({ patient }) =>
        patient
          ? {
              text: patient.patientName ?? '',
              detail: oneLine([String(patient.patientId), ageAndSex(patient), showDate(patient.dob)]),
            }
          : { text: resource.label(other) },
    });
}
