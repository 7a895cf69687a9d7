/** A name in the two languages of the practice hospital. */
export type Name = { en: string; ar: string };

/**
 * Only 'ar' gives Arabic; any other locale, or none, falls back to English.
 */
export const inLanguage = (name: Name, locale: string | undefined) => (locale === 'ar' ? name.ar : name.en);

/**
 * Practitioners refer to a clinic by its code alone, without a facility, so clinic codes must be
 * unique across the hospitals and not just within one.
 */
export interface PracticeClinic {
  /**
   * Kept as a string, because `getSlots` looks for it among the parts of a split string by exact
   * comparison.
   */
  facilityId: string;
  clinicCode: string;
  /**
   * Has to be a key of `SPECIALITIES`: `getHospitals` refuses other codes, and `getSpecialities`
   * would leave the clinic's speciality out.
   */
  specialityCode: string;
  name: Name;
  /** Codes of `SERVICES` and `VISIT_TYPES`. */
  services: string[];
  visitTypes: string[];
}

/**
 * Somebody may work at clinics of different facilities, as D104 does at DENT1 and DENT3. Their
 * speciality is that of the clinics they work in, so VACC1, a PAED clinic, is staffed by a PAED
 * practitioner.
 */
export interface PracticePractitioner {
  practitionerId: string;
  specialityCode: string;
  /** By clinic, the days of the week on which they work there, from 0 for Sunday. */
  works: Record<string, number[]>;
  name: Name;
}

/**
 * Clients get the specialities in the order written here, and a new entry shows up for them only
 * once a clinic has its code.
 */
export const SPECIALITIES: Record<string, Name> = {
  CARD: { en: 'Cardiology', ar: 'أمراض القلب' },
  DENT: { en: 'Dentistry', ar: 'طب الأسنان' },
  DERM: { en: 'Dermatology', ar: 'الأمراض الجلدية' },
  ENT: { en: 'Ear, nose and throat', ar: 'الأنف والأذن والحنجرة' },
  GENM: { en: 'General medicine', ar: 'الطب العام' },
  OBGY: { en: 'Obstetrics and gynaecology', ar: 'النساء والولادة' },
  OPHT: { en: 'Ophthalmology', ar: 'طب العيون' },
  ORTH: { en: 'Orthopaedics', ar: 'جراحة العظام' },
  PAED: { en: 'Paediatrics', ar: 'طب الأطفال' },
  PHYS: { en: 'Physiotherapy', ar: 'العلاج الطبيعي' },
};

/**
 * The keys are the codes that clinics list as their services, so a code removed here must also go
 * from the clinics and from the defaults of `clinic`.
 */
export const SERVICES: Record<string, Name> = {
  CONS: { en: 'Consultation', ar: 'استشارة' },
  PROC: { en: 'Minor procedure', ar: 'إجراء بسيط' },
  DRSG: { en: 'Wound dressing', ar: 'تضميد الجروح' },
  ECHO: { en: 'Echocardiography', ar: 'تخطيط صدى القلب' },
  VACC: { en: 'Vaccination', ar: 'تطعيم' },
};

/**
 * `confirmAppointment` accepts only codes from this table. That is why the referral has to stand
 * here even though it is in no clinic's `visitTypes`.
 */
export const VISIT_TYPES: Record<string, Name> = {
  NEW: { en: 'New visit', ar: 'زيارة جديدة' },
  FUP: { en: 'Follow-up', ar: 'متابعة' },
  EMG: { en: 'Urgent visit', ar: 'زيارة عاجلة' },
  // Booked from another hospital of the group; no clinic offers it by itself.
  CRSAPPT: { en: 'Referral', ar: 'إحالة' },
};

/**
 * Arguments go by position, so a clinic with its own visit types must also state its services, as
 * VACC1 does. Default arrays are made anew for each call, so clinics that rely on them do not
 * share one.
 */
const clinic = (
  facilityId: string,
  clinicCode: string,
  specialityCode: string,
  en: string,
  ar: string,
  services = ['CONS', 'PROC', 'DRSG'],
  visitTypes = ['NEW', 'FUP', 'EMG'],
): PracticeClinic => ({
  facilityId,
  clinicCode,
  specialityCode,
  name: { en, ar },
  services,
  visitTypes,
});

/**
 * A function rather than a constant, so each caller gets clinics of its own and can change them
 * without touching those of another world.
 */
export const newClinics = (): PracticeClinic[] => [
  clinic('10', 'CARD1', 'CARD', 'Cardiology clinic', 'عيادة القلب', ['CONS', 'ECHO']),
  clinic('10', 'CARD2', 'CARD', 'Heart failure clinic', 'عيادة قصور القلب', ['CONS', 'ECHO']),
  clinic('10', 'DENT1', 'DENT', 'Dental clinic', 'عيادة الأسنان', ['CONS', 'PROC']),
  clinic('10', 'DERM1', 'DERM', 'Skin clinic', 'عيادة الجلدية'),
  clinic('10', 'ENT1', 'ENT', 'Ear, nose and throat clinic', 'عيادة الأنف والأذن والحنجرة'),
  clinic('10', 'EYE1', 'OPHT', 'Eye clinic', 'عيادة العيون', ['CONS', 'PROC']),
  clinic('10', 'GENM1', 'GENM', 'General medicine clinic', 'عيادة الطب العام'),
  clinic('10', 'ORTH1', 'ORTH', 'Bone and joint clinic', 'عيادة العظام والمفاصل'),
  clinic('10', 'PAED1', 'PAED', "Children's clinic", 'عيادة الأطفال'),
  clinic('10', 'VACC1', 'PAED', 'Vaccination clinic', 'عيادة التطعيمات', ['VACC'], ['NEW']),
  clinic('10', 'WOMN1', 'OBGY', "Women's clinic", 'عيادة النساء'),
  clinic('20', 'GENM2', 'GENM', 'Family clinic', 'عيادة الأسرة'),
  clinic('20', 'PAED2', 'PAED', "Children's clinic", 'عيادة الأطفال'),
  clinic('20', 'PHYS2', 'PHYS', 'Physiotherapy', 'العلاج الطبيعي', ['CONS']),
  clinic('30', 'DENT3', 'DENT', 'Dental clinic', 'عيادة الأسنان', ['CONS', 'PROC']),
  clinic('30', 'GENM3', 'GENM', 'Walk-in clinic', 'عيادة بدون موعد'),
];

/**
 * The numbers follow JavaScript's `getDay`, and the lists in `works` are made of them; renumbering
 * would move working days.
 */
const SUNDAY = 0;
const MONDAY = 1;
const TUESDAY = 2;
const WEDNESDAY = 3;
const THURSDAY = 4;
const FRIDAY = 5;
const SATURDAY = 6;
/**
 * One array shared by the practitioners who work daily. Changing it in place would alter the week
 * of each of them.
 */
const DAILY = [SUNDAY, MONDAY, TUESDAY, WEDNESDAY, THURSDAY, FRIDAY, SATURDAY];
/**
 * Returns a new array and leaves `DAILY` whole: `without(FRIDAY)` gives 0, 1, 2, 3, 4, 6. At GENM1
 * and WOMN1, where it is used, a colleague with `DAILY` covers the day off.
 */
const without = (dayOff: number) => DAILY.filter((day) => day !== dayOff);

/**
 * When `works` names two clinics, their days must not overlap. D102 has Sunday to Tuesday at CARD1
 * and Wednesday, Thursday and Saturday at CARD2, which leaves Friday free. A new clinic also needs
 * somebody with `DAILY`, or it has days without staff.
 */
const practitioner = (
  practitionerId: string,
  specialityCode: string,
  en: string,
  ar: string,
  works: Record<string, number[]>,
): PracticePractitioner => ({ practitionerId, specialityCode, works, name: { en, ar } });

/** Each clinic has somebody who works there every day; nobody is in two clinics on one day. */
export const newPractitioners = (): PracticePractitioner[] => [
  practitioner('D101', 'CARD', 'Dr. Huda Mansour', 'د. هدى منصور', { CARD1: DAILY }),
  practitioner('D102', 'CARD', 'Dr. Omar Khalil', 'د. عمر خليل', {
    CARD1: [SUNDAY, MONDAY, TUESDAY],
    CARD2: [WEDNESDAY, THURSDAY, SATURDAY],
  }),
  practitioner('D103', 'CARD', 'Dr. Ruth Bergman', 'د. روث بيرغمان', { CARD2: DAILY }),
  practitioner('D104', 'DENT', 'Dr. Lina Farah', 'د. لينا فرح', {
    DENT1: [SUNDAY, MONDAY, WEDNESDAY],
    DENT3: [TUESDAY, THURSDAY, SATURDAY],
  }),
  practitioner('D105', 'DENT', 'Dr. Samir Aziz', 'د. سمير عزيز', { DENT1: DAILY }),
  practitioner('D106', 'DERM', 'Dr. Noor Saleh', 'د. نور صالح', { DERM1: DAILY }),
  practitioner('D107', 'ENT', 'Dr. Tariq Nasser', 'د. طارق ناصر', { ENT1: DAILY }),
  practitioner('D108', 'OPHT', 'Dr. Maya Haddad', 'د. مايا حداد', { EYE1: DAILY }),
  practitioner('D109', 'GENM', 'Dr. Yusuf Darwish', 'د. يوسف درويش', { GENM1: DAILY }),
  practitioner('D110', 'GENM', 'Dr. Anita Rao', 'د. أنيتا راو', {
    GENM1: [SUNDAY, TUESDAY, THURSDAY],
    GENM3: [MONDAY, WEDNESDAY, SATURDAY],
  }),
  practitioner('D111', 'ORTH', 'Dr. Karim Fadel', 'د. كريم فاضل', { ORTH1: DAILY }),
  practitioner('D112', 'PAED', 'Dr. Salma Idris', 'د. سلمى إدريس', {
    PAED1: [SUNDAY, MONDAY, TUESDAY],
    PAED2: [WEDNESDAY, THURSDAY, SATURDAY],
  }),
  practitioner('D113', 'PAED', 'Dr. Peter Lund', 'د. بيتر لوند', { PAED1: DAILY }),
  practitioner('D114', 'OBGY', 'Dr. Rania Toma', 'د. رانيا توما', { WOMN1: DAILY }),
  practitioner('D115', 'PHYS', 'Hana Jaber', 'هناء جابر', { PHYS2: DAILY }),
  practitioner('D116', 'DENT', 'Dr. Joseph Mathew', 'د. جوزيف ماثيو', { DENT3: DAILY }),
  practitioner('D117', 'GENM', 'Dr. Hana Aziz', 'د. هناء عزيز', { GENM1: without(FRIDAY) }),
  practitioner('D118', 'GENM', 'Dr. Faisal Al-Emadi', 'د. فيصل العمادي', { GENM1: without(SATURDAY) }),
  practitioner('D119', 'GENM', 'Dr. Grace Mwangi', 'د. غريس موانغي', { GENM1: without(MONDAY) }),
  practitioner('D120', 'GENM', 'Dr. Leila Sabbagh', 'د. ليلى صباغ', { GENM2: DAILY }),
  practitioner('D121', 'GENM', 'Dr. Marc Dubois', 'د. مارك دوبوا', { GENM3: DAILY }),
  practitioner('D122', 'PAED', 'Dr. Amal Rashid', 'د. أمل راشد', { PAED2: DAILY }),
  practitioner('D123', 'PAED', 'Samia Othman', 'سامية عثمان', { VACC1: DAILY }),
  practitioner('D124', 'OBGY', 'Dr. Ines Almeida', 'د. إينيس ألميدا', { WOMN1: without(FRIDAY) }),
];
