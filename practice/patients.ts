import { findPatients, printPatientLabel, type PatientQuery } from '../src/core/records/patient-calls';
import { getPatientHistory } from '../src/core/records/history-calls';
import { sendPatientId } from '../src/pages/patients/patient-calls';
import { Refusal, type Answers } from './answers';
import { appointmentHistory } from './appointments';
import { inLanguage, type PatientRecord } from './families';
import { patientOf } from './lookups';
import { rowOf } from './registration';
import { visitHistory } from './visits';

const PAGE = 10;

/** Patients, their history and messages to them. */
export function patients(answers: Answers): void {
  answers.on(findPatients, [], ({ locale, ...query }, { world }) =>
    world.patients
      .filter((patient) => matches(patient, query))
      .map((patient) => rowOf(inLanguage(patient, locale))),
  );

  answers.on(
    getPatientHistory,
    ['facilityId', 'patientId', 'page'],
    ({ patientId, page, locale }, { world }) => {
      const patient = patientOf(world, patientId);
      const history = [
        ...appointmentHistory(world, patientId, locale),
        ...visitHistory(world, patientId, locale),
      ];
      const visits = history
        .sort((one, other) => other.visitDateTime.localeCompare(one.visitDateTime))
        .slice((page - 1) * PAGE, page * PAGE);
      if (page > 1 && !visits.length) throw new Refusal('None.');
      return { patientInfo: [inLanguage(patient, locale)], timelines: { visits } };
    },
  );

  answers.on(sendPatientId, ['notifyOn', 'mobile', 'content'], ({ mobile }, { world }) => {
    world.textMessages.push(mobile);
    return {};
  });
  answers.on(printPatientLabel, ['facilityId', 'deviceId', 'info'], () => ({}));
}

/** Somebody is known by a number or identifier alone; without one, everything given must fit. */
function matches(patient: PatientRecord, query: PatientQuery | { key: string }): boolean {
  const ids = [patient.patientId, patient.altId, patient.mobile];
  if ('key' in query) return ids.includes(query.key);
  const { mobile, patientId, gender, dob, firstName, familyName } = query;
  if (mobile || patientId) {
    return (!mobile || mobile === patient.mobile) && (!patientId || ids.includes(patientId.trim()));
  }
  return (
    (!gender || gender === patient.gender) &&
    (!dob || dob === patient.dob) &&
    begins(firstName, patient.firstName, patient.arabic?.firstName) &&
    begins(familyName, patient.lastName, patient.arabic?.lastName)
  );
}

function begins(typed = '', ...names: (string | undefined)[]): boolean {
  const start = typed.trim().toLowerCase();
  return names.some((name) => name?.toLowerCase().startsWith(start));
}
