/** A name in the two languages of the practice hospital. */
export type Name = { en: string; ar: string };

export const inLanguage = (name: Name, locale: string | undefined) => (locale === 'ar' ? name.ar : name.en);

export interface PracticeClinic {
  facilityId: string;
  clinicCode: string;
  specialityCode: string;
  name: Name;
  /** Codes of `SERVICES` and `VISIT_TYPES`. */
  services: string[];
  visitTypes: string[];
}

export interface PracticePractitioner {
  practitionerId: string;
  specialityCode: string;
  facilities: string[];
  name: Name;
}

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

export const SERVICES: Record<string, Name> = {
  CONS: { en: 'Consultation', ar: 'استشارة' },
  PROC: { en: 'Minor procedure', ar: 'إجراء بسيط' },
  DRSG: { en: 'Wound dressing', ar: 'تضميد الجروح' },
  ECHO: { en: 'Echocardiography', ar: 'تخطيط صدى القلب' },
  VACC: { en: 'Vaccination', ar: 'تطعيم' },
};

export const VISIT_TYPES: Record<string, Name> = {
  NEW: { en: 'New visit', ar: 'زيارة جديدة' },
  FUP: { en: 'Follow-up', ar: 'متابعة' },
  EMG: { en: 'Urgent visit', ar: 'زيارة عاجلة' },
};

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

const practitioner = (
  practitionerId: string,
  specialityCode: string,
  facilities: string[],
  en: string,
  ar: string,
): PracticePractitioner => ({ practitionerId, specialityCode, facilities, name: { en, ar } });

export const PRACTITIONERS: PracticePractitioner[] = [
  practitioner('D101', 'CARD', ['10'], 'Dr. Huda Mansour', 'د. هدى منصور'),
  practitioner('D102', 'CARD', ['10'], 'Dr. Omar Khalil', 'د. عمر خليل'),
  practitioner('D103', 'CARD', ['10'], 'Dr. Ruth Bergman', 'د. روث بيرغمان'),
  practitioner('D104', 'DENT', ['10', '30'], 'Dr. Lina Farah', 'د. لينا فرح'),
  practitioner('D105', 'DENT', ['10'], 'Dr. Samir Aziz', 'د. سمير عزيز'),
  practitioner('D106', 'DERM', ['10'], 'Dr. Noor Saleh', 'د. نور صالح'),
  practitioner('D107', 'ENT', ['10'], 'Dr. Tariq Nasser', 'د. طارق ناصر'),
  practitioner('D108', 'OPHT', ['10'], 'Dr. Maya Haddad', 'د. مايا حداد'),
  practitioner('D109', 'GENM', ['10', '20'], 'Dr. Yusuf Darwish', 'د. يوسف درويش'),
  practitioner('D110', 'GENM', ['10', '30'], 'Dr. Anita Rao', 'د. أنيتا راو'),
  practitioner('D111', 'ORTH', ['10'], 'Dr. Karim Fadel', 'د. كريم فاضل'),
  practitioner('D112', 'PAED', ['10', '20'], 'Dr. Salma Idris', 'د. سلمى إدريس'),
  practitioner('D113', 'PAED', ['10'], 'Dr. Peter Lund', 'د. بيتر لوند'),
  practitioner('D114', 'OBGY', ['10'], 'Dr. Rania Toma', 'د. رانيا توما'),
  practitioner('D115', 'PHYS', ['20'], 'Hana Jaber', 'هناء جابر'),
];
