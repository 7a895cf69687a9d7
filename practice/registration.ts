import type { Demographics, PatientInfo } from '../src/core/records/patient';
import { getRegistrationCharge, savePatient, type PatientBody } from '../src/core/records/patient-calls';
import { readDate } from '../src/core/texts/dates';
import { amountText } from '../src/core/texts/money';
import { Failure, Refusal, type Answers } from './answers';
import { FILED, inLanguage, type PatientRecord } from './families';
import { billingGroup } from './ledger/prices';
import { registerPaid, registrationCharge } from './ledger/registration';
import { patientOf } from './lookups';
import { PLACES, TITLES, isCode } from './registration-masters';
import type { World } from './world';

/** What a record calls some of the things that registration writes. */
const NAMED = {
  email: 'emailId',
  altId: 'altId',
  address1: 'addrLine1',
  address2: 'addrLine2',
  address3: 'addrLine3',
  address4: 'addrLine4',
  secondName: 'secondName',
  thirdName: 'thirdName',
  gender: 'gender',
  dob: 'dob',
  mobile: 'mobile',
} as const satisfies Partial<Record<keyof Demographics, keyof PatientRecord>>;

/** A patient as the index lists them, with all that registration knows. */
export function rowOf(patient: PatientRecord): PatientInfo {
  const { patientId, facilityId, firstName, lastName, city, filed } = patient;
  const named = Object.entries(NAMED).map(([key, name]) => [key, patient[name]]);
  return {
    patientId,
    facilityId,
    patientName: `${firstName} ${lastName}`,
    firstName,
    familyName: lastName,
    ...(Object.fromEntries(named) as Demographics),
    ...filed,
    city,
    cityCode: PLACES.find(({ name }) => [name.en, name.ar].includes(city ?? ''))?.code,
    sex: patient.gender,
    namePrefix: filed.prefix,
    ...INSURANCE[patientId],
  };
}

/** Whose insurance has to be looked into before a visit. */
const INSURANCE: Record<string, Pick<PatientInfo, 'eligibility' | 'policyExpiry'>> = {
  7001221: { eligibility: 'POLICY', policyExpiry: '2027-12-31' },
  7001242: { eligibility: 'LOCATE' },
};

/** New patients, what their registration costs, and changes of known ones. */
export function registration(answers: Answers): void {
  answers.on(getRegistrationCharge, ['facilityId', 'billingGroup'], ({ billingGroup }) => {
    const { total, payable } = registrationCharge(billingGroup);
    return { totalAmount: amountText(total), payableAmount: amountText(payable) };
  });

  answers.on(savePatient, ['facilityId'], ({ altIds, ...request }, { world, staff }) => {
    const body = { ...request, ...altIds?.[0] };
    const { patientId, facilityId, locale } = body;
    const known = patientId ? patientOf(world, patientId) : undefined;
    if (!known) checkNew(body);
    check(body, world, known);
    const patient = known ?? newPatient(world);
    write(patient, body);
    if (known) return rowOf(inLanguage(patient, locale));
    const { printFormat } = registerPaid(world, staff, patient, body.billingGroup!, {
      ...body,
      facilityId: facilityId!,
    });
    return { ...rowOf(inLanguage(patient, locale)), printFormat };
  });
}

const NEEDED = ['firstName', 'familyName', 'gender', 'dob', 'mobile', 'address1'] as const;
/** Where citizens live is known by codes. */
const NEEDED_OF_CITIZENS = ['altIdType', 'altId', 'state', 'city', 'pinCodeId'] as const;

function checkNew(body: PatientBody): void {
  const missing = [...NEEDED, ...(body.nationality ? [] : NEEDED_OF_CITIZENS)].filter((key) => !body[key]);
  if (missing.length) throw new Failure(`A new patient needs ${missing.join(', ')}.`, 400);
  const isInsured = billingGroup(body.billingGroup ?? '').payer === 'X';
  const policies = body.financialDetails ?? [];
  if (
    isInsured !== !!policies.length ||
    policies.some(({ payer, policy, policyNo }) => !payer || !policy || !policyNo)
  )
    throw new Refusal('Insured patients, and only they, have complete policies.');
}

function check(body: Demographics, world: World, known: PatientRecord | undefined): void {
  const emptied = NEEDED.filter((key) => body[key] === '');
  if (emptied.length) throw new Failure(`Nobody is without ${emptied.join(', ')}.`, 400);
  if (body.dob && !readDate(body.dob, 'YYYY-MM-DD')) throw new Failure(`${body.dob} is no date.`, 400);
  const wrong = Object.entries(body).find(([key, value]) => value && !isCode(key, value));
  if (wrong) throw new Failure(`${wrong[0]} has no code ${JSON.stringify(wrong[1])}.`, 400);
  const other = world.patients.find(
    (patient) => body.altId && patient !== known && patient.altId === body.altId,
  );
  if (other)
    throw new Refusal(`${other.firstName} ${other.lastName} (${other.patientId}) has this identifier.`);
}

function newPatient({ patients }: World): PatientRecord {
  const latest = Math.max(...patients.map(({ patientId }) => Number(patientId)));
  return { patientId: String(latest + 7), firstName: '', lastName: '', filed: {} };
}

/** Files what came and leaves the rest as it was. */
function write(patient: PatientRecord, entries: Demographics): void {
  writeName(patient, entries);
  if (entries.city !== undefined) writeCity(patient, entries.city);
  for (const [key, name] of Object.entries(NAMED) as [keyof typeof NAMED, keyof PatientRecord][]) {
    if (entries[key] !== undefined) Object.assign(patient, { [name]: entries[key] });
    if (entries[key] === '') delete patient[name];
  }
  for (const key of FILED) {
    const value = entries[key];
    if (value !== undefined) Object.assign(patient.filed, { [key]: value });
    // Nothing is filed where there is nothing.
    if (value === '' || (typeof value === 'object' && !value.code)) delete patient.filed[key];
  }
  if (entries.prefix !== undefined)
    patient.suffix = TITLES.find(({ code }) => code === entries.prefix)?.name.en;
}

/** A name belongs to the language of its letters; whoever has one in Arabic alone goes by that everywhere. */
function writeName(patient: PatientRecord, { firstName, familyName: lastName }: Demographics): void {
  const isArabic = /[\u0600-\u06ff]/.test(`${firstName}${lastName}`);
  const held = (isArabic && patient.arabic) || patient;
  const names = { firstName: firstName ?? held.firstName, lastName: lastName ?? held.lastName };
  if (isArabic) patient.arabic = { ...patient.arabic, ...names };
  if (!isArabic || !patient.firstName) Object.assign(patient, names);
}

function writeCity(patient: PatientRecord, city: string): void {
  const place = PLACES.find(({ code }) => code === city);
  patient.city = place?.name.en;
  if (patient.arabic) patient.arabic.city = place?.name.ar;
}
