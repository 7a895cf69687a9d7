import {
  getClinicLists,
  getReasons,
  listBillingGroups,
  listClinics,
  listContactReasons,
  listSpecialities,
  type PayerType,
  type ReasonList,
} from '../src/core/records/master-calls';
import { sameKey } from '../src/core/server/same-key';
import { Failure, Refusal, type Answers } from './answers';
import { SERVICES, SPECIALITIES, VISIT_TYPES, inLanguage, type Name } from './clinics';
import { clinicOf } from './lookups';

export const BILLING_GROUPS: Record<PayerType, Record<string, Name>> = {
  C: {
    CASH: { en: 'Cash', ar: 'نقدي' },
    STAFF: { en: 'Hospital staff', ar: 'موظفو المستشفى' },
  },
  X: {
    INSA: { en: 'Insured, class A', ar: 'مؤمَّن، الفئة أ' },
    INSB: { en: 'Insured, class B', ar: 'مؤمَّن، الفئة ب' },
  },
  R: {
    CORP: { en: 'Company account', ar: 'حساب شركة' },
    CHAR: { en: 'Charity fund', ar: 'صندوق خيري' },
  },
};

export const REASONS: Record<ReasonList, Record<string, Name>> = {
  visitCreateReason: {
    PAIN: { en: 'Pain', ar: 'ألم' },
    FEVER: { en: 'Fever', ar: 'حمى' },
    CHECK: { en: 'Check-up', ar: 'فحص دوري' },
    RESULT: { en: 'To discuss results', ar: 'مناقشة النتائج' },
  },
  cancelVisitReason: {
    LEFT: { en: 'The patient left', ar: 'غادر المريض' },
    WRONG: { en: 'Registered by mistake', ar: 'سُجِّلت بالخطأ' },
  },
  cancelApptReason: {
    PATIENT: { en: 'The patient cannot come', ar: 'لا يستطيع المريض الحضور' },
    DOCTOR: { en: 'The practitioner is away', ar: 'الطبيب غير متاح' },
  },
  cancelOrderReason: {
    1: { en: 'Ordered by mistake', ar: 'طُلبت بالخطأ' },
    2: { en: 'The patient refused', ar: 'رفض المريض' },
  },
  cancelBillReason: {
    AMOUNT: { en: 'Wrong amount', ar: 'مبلغ غير صحيح' },
    PATIENT: { en: 'Wrong patient', ar: 'مريض غير صحيح' },
  },
  discountReason: {
    STAFF: { en: 'Staff or family', ar: 'موظف أو عائلته' },
    HARDSHIP: { en: 'Hardship', ar: 'ظروف مادية صعبة' },
  },
};

/** The banks whose cheques are taken, each with its branch. */
export const BANKS: Record<string, Name> = {
  QNAT: { en: 'Gulf National Bank-Corniche', ar: 'بنك الخليج الوطني-الكورنيش' },
  PEAR: { en: 'Pearl Bank-Old Harbour', ar: 'بنك اللؤلؤة-الميناء القديم' },
  DSRT: { en: 'Desert Savings Bank', ar: 'بنك الصحراء للادخار' },
};

const CONTACT_REASONS: Record<string, Record<string, Name>> = {
  REVICEVSTREASON: {
    DOCTOR: { en: 'Another practitioner', ar: 'تغيير الطبيب' },
    DETAILS: { en: 'Wrong visit details', ar: 'بيانات زيارة غير صحيحة' },
  },
};

/** Refuses a reason that its list lacks. */
export function needsReason(list: string, code: string): void {
  const lists: Record<string, Record<string, Name>> = { ...REASONS, ...CONTACT_REASONS };
  if (!lists[list]?.[code]) throw new Refusal(`There is no reason ${code}.`);
}

const named = (names: Record<string, Name>, locale: string | undefined) =>
  Object.entries(names).map(([code, name]) => [code, inLanguage(name, locale)] as const);

const pick = (names: Record<string, Name>, codes: string[]) =>
  Object.fromEntries(codes.map((code) => [code, names[code]!]));

/** Code lists of the facility: clinics and what they offer, reasons, billing groups. */
export function masters(answers: Answers): void {
  answers.on(listSpecialities, ['facilityId'], ({ locale }) =>
    named(SPECIALITIES, locale).map(([SPECIALITY_CODE, LONG_DESC]) => ({ SPECIALITY_CODE, LONG_DESC })),
  );

  answers.on(listClinics, ['facilityId'], ({ facilityId, locale }, { world }) =>
    world.clinics
      .filter((clinic) => sameKey(clinic.facilityId, facilityId))
      .map(({ clinicCode, specialityCode, name }) => ({
        clinicCode,
        clinicName: inLanguage(name, locale),
        specialityCode,
      })),
  );

  answers.on(
    getClinicLists,
    ['facilityId', 'clinicCode'],
    ({ facilityId, clinicCode, locale }, { world }) => {
      const clinic = clinicOf(world, { facilityId, clinicCode });
      return {
        practitioners: world.practitioners
          .filter(({ works }) => works[clinic.clinicCode])
          .map(({ practitionerId, name }) => ({
            practitionerId,
            practitionerName: inLanguage(name, locale),
          })),
        services: named(pick(SERVICES, clinic.services), locale).map(([serviceCode, serviceName]) => ({
          serviceCode,
          serviceName,
        })),
        visitTypes: named(pick(VISIT_TYPES, clinic.visitTypes), locale).map(
          ([visitTypeCode, visitTypeName]) => ({ visitTypeCode, visitTypeName }),
        ),
      };
    },
  );

  answers.on(listBillingGroups, ['facilityId'], ({ payerType, locale }) => {
    const groups = payerType
      ? BILLING_GROUPS[payerType]
      : Object.assign({}, ...Object.values(BILLING_GROUPS));
    return named(groups, locale).map(([billingGroupCode, billingGroupName]) => ({
      billingGroupCode,
      billingGroupName,
    }));
  });

  answers.on(listContactReasons, ['master'], ({ master, locale }) => {
    const reasons = CONTACT_REASONS[master];
    if (!reasons) throw new Failure(`There is no list ${master}.`, 404);
    return named(reasons, locale).map(([CONTACT_REASON_CODE, CONTACT_REASON]) => ({
      CONTACT_REASON_CODE,
      CONTACT_REASON,
    }));
  });

  answers.on(getReasons, ['master'], ({ master, locale }) => {
    const reasons = { ...REASONS, banks: BANKS }[master];
    if (!reasons) throw new Failure(`There is no list ${master}.`, 404);
    // The visit reasons come in every language at once, the others in the one that was asked for.
    if (master !== 'visitCreateReason') return Object.fromEntries(named(reasons, locale));
    return { en: Object.fromEntries(named(reasons, 'en')), ar: Object.fromEntries(named(reasons, 'ar')) };
  });
}
