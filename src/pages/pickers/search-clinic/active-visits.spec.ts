import { visitAlert } from './active-visits';

const clinic = { clinicCode: 'CARD1', specialityCode: 'CARD' };
const sameClinic = { clinicCode: 'CARD1', specialityCode: 'CARD' };
const sameSpeciality = { clinicCode: 'CARD2', specialityCode: 'CARD' };
const elsewhere = { clinicCode: 'ENT1', specialityCode: 'ENT' };
const refused = 'patient_has_active_visit_alrt_msg_sC';
const warned = 'patient_has_active_visit_alrt_Speciality_Warning_msg_sC';
const locked = 'patient_has_active_visit_alrt_Speciality_Error_msg_sC';

it.each([
  ['no visits', undefined, 'E', undefined],
  ['a visit elsewhere', [elsewhere], 'E', undefined],
  ['the clinic itself, without a rule', [sameClinic], undefined, refused],
  ['the clinic itself, where the speciality only warns', [sameSpeciality, sameClinic], 'W', refused],
  ['the speciality, without a rule', [sameSpeciality], 'N', undefined],
  ['the speciality, with a warning', [sameSpeciality], 'W', warned],
  ['the speciality, locked', [elsewhere, sameSpeciality], 'E', locked],
])('tells of active visits in %s', (_, visits, lockClinic, expected) => {
  expect(visitAlert(clinic, visits, lockClinic)?.message).toBe(expected);
});
