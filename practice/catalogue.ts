import {
  getConceptControls,
  getDomainCodes,
  getItemStock,
  getUserCatalogs,
  searchCatalog,
  type ConceptsReply,
  type DirectiveEntry,
  type FacilityCatalogue,
} from '../src/core/catalogue/catalogue-calls';
import { sameKey } from '../src/core/server/same-key';
import type { Concept, Key } from '../src/core/state/types';
import { Failure, type Answers } from './answers';
import { DIRECT } from './ledger/prices';
import type { World } from './world';

/** What staff may do and order at one facility, and when that last changed. */
export interface PracticeCatalogue extends FacilityCatalogue {
  changed: Date;
}

/** The user's catalogue of functions and orders. */
export function catalogue(answers: Answers): void {
  answers.on(getDomainCodes, ['domain'], () => [
    { code: 'BPSYS', name: 'Systolic blood pressure' },
    { code: 'PULSE', name: 'Pulse' },
    { code: 'TEMP', name: 'Temperature' },
  ]);

  answers.on(getUserCatalogs, ['entities', 'app'], ({ updatedOn, entities }, { world, staff }) => {
    const since = updatedOn ? new Date(updatedOn) : new Date(0);
    if (updatedOn === undefined || Number.isNaN(since.valueOf()))
      throw new Failure('updatedOn is no date.', 400);
    const catalogs = world.catalogues
      .filter(({ facilityId, changed }) => staff.facilities.includes(String(facilityId)) && changed > since)
      .map(({ facilityId, list, otherContent }) => ({
        facilityId,
        list: staff.functions ? limited(list, staff.functions) : list,
        otherContent,
      }));
    return catalogs.length ? entities.map((entityId) => ({ entityId, catalogs })) : [];
  });

  answers.whole(searchCatalog, ['searchStr', 'directiveCode', 'facilityId'], (body, { world }) => {
    const wanted = body.searchStr.toLowerCase();
    const direct = DIRECT.filter(({ kind }) => kind === body.directiveCode);
    if (direct.length) {
      const concepts = direct
        .map(({ code, name, rateOrCharge }) => concept(code, [name.en, name.ar], { rateOrCharge }))
        .filter(({ id, label }) => `${id} ${label}`.toLowerCase().includes(wanted));
      return { status: 'SUCCESS', directives: [{ directiveCode: body.directiveCode, concepts }] };
    }
    return found(world, body, (concept) => !!concept.label?.toLowerCase().includes(wanted));
  });
  answers.whole(getConceptControls, ['conceptCode', 'directiveCode', 'facilityId'], (body, { world }) =>
    found(world, body, (concept) => concept.id === body.conceptCode),
  );
  // The real servers answer with the bare number, too.
  answers.whole(getItemStock, ['facilityId', 'directiveCode', 'conceptCode'], () => 25 as never);
}

/** The concepts of one directive of a facility that fit. */
function found(
  world: World,
  { facilityId, directiveCode }: { facilityId: Key; directiveCode: string },
  fits: (concept: Concept) => boolean,
): ConceptsReply {
  const directives = world.catalogues
    .filter((held) => sameKey(held.facilityId, facilityId))
    .flatMap(({ list }) => list.filter((directive) => directive.directiveCode === directiveCode))
    .map((directive) => ({ directiveCode, concepts: (directive.selectedConcepts ?? []).filter(fits) }));
  return { status: 'SUCCESS', directives };
}

function limited(list: DirectiveEntry[], functions: string[]): DirectiveEntry[] {
  return list.map((directive) =>
    directive.picklistGroupCode === 'HOMEPAGE'
      ? {
          ...directive,
          selectedConcepts: directive.selectedConcepts?.filter(({ id }) => functions.includes(id!)),
        }
      : directive,
  );
}

type Names = [en: string, ar: string];

const localNames = ([en, ar]: Names) => [
  { locale: 'en', name: en },
  { locale: 'ar', name: ar },
];

const concept = (id: string, names: Names, further: Concept = {}): Concept => ({
  id,
  label: names[0],
  localLabel: localNames(names),
  ...further,
});

/** A function whose charges and payments go through the user's cash counter. */
const counter = { prerequisites: { requireCashCounterLogin: true } };

const FUNCTIONS: { code: string; names: Names; concepts: Concept[] }[] = [
  {
    code: 'QMPATMGMT',
    names: ['Patients', 'المرضى'],
    concepts: [
      concept('QMMPPATSRH', ['Find patient', 'البحث عن مريض']),
      concept('QMMPREGPAT', ['Register patient', 'تسجيل مريض']),
      concept('EDITPAT', ['Edit patient', 'تعديل بيانات المريض']),
    ],
  },
  {
    code: 'QMOPMGMT',
    names: ['Out Patient Management', 'إدارة العيادات الخارجية'],
    concepts: [
      concept('QMAPPTBK', ['Book appointment', 'حجز موعد']),
      concept('QMOPMANAPT', ['Manage appointments', 'إدارة المواعيد']),
      concept('QMOPVSTREG', ['Register visit', 'تسجيل زيارة']),
      concept('QMOPVSTREGBYAPT', ['Register visit by appointment', 'تسجيل زيارة بموعد']),
      concept('CANCELVST', ['Cancel visit', 'إلغاء زيارة']),
      concept('QMOPMANQUEU', ['Manage queue', 'إدارة قائمة الانتظار']),
    ],
  },
  {
    code: 'QMORDERS',
    names: ['Orders', 'الطلبات'],
    concepts: [
      concept('RAISEORDRS', ['Raise orders', 'إنشاء طلبات']),
      concept('DIRECTSR', ['Direct services', 'الخدمات المباشرة'], counter),
      concept('CANCELDIRCHR', ['Cancel direct charges', 'إلغاء الرسوم المباشرة'], counter),
    ],
  },
  {
    code: 'QMBILLING',
    names: ['Billing', 'الفواتير'],
    concepts: [
      concept('OPBILLRECP', ['Bills and receipts', 'الفواتير والإيصالات'], counter),
      concept('OPBILLCNCL', ['Cancel bill', 'إلغاء فاتورة'], counter),
      concept('OPDEPOSIT', ['Deposits', 'الإيداعات'], counter),
      concept('REFUND', ['Refunds', 'المبالغ المستردة'], counter),
    ],
  },
];

/** The functions of the home screen; a facility may lack some. */
function functions(without: string[] = []): DirectiveEntry[] {
  return FUNCTIONS.map(({ code, names, concepts }) => ({
    directiveCode: code,
    directiveName: names[0],
    localDirectiveName: localNames(names),
    selectedConcepts: concepts.filter(({ id }) => !without.includes(id!)),
    CEselectionOption: 'S',
    picklistGroupCode: 'HOMEPAGE',
    picklistGroupName: 'Home page',
    picklistGroupSeqNo: 1,
    localPicklistGroupName: localNames(['Home page', 'الصفحة الرئيسية']),
  }));
}

interface Group {
  code: string;
  names: Names;
  /** Whether the work is done without a patient. */
  nonPatient?: boolean;
}
const CLINICAL: Group = { code: 'CLINORD', names: ['Clinical orders', 'الطلبات السريرية'] };
const DEPARTMENT: Group = {
  code: 'DEPREQ',
  names: ['Department requests', 'طلبات الأقسام'],
  nonPatient: true,
};

function orders(
  group: Group,
  code: string,
  names: Names,
  concepts: Concept[],
  controls: Record<string, unknown> = {},
): DirectiveEntry {
  return {
    directiveCode: code,
    directiveName: names[0],
    localDirectiveName: localNames(names),
    selectedConcepts: concepts,
    CEselectionOption: 'M',
    initiateCollaborationChannel: 'N',
    launchClinicalNoteOnSelect: 'N',
    picklistGroupCode: group.code,
    picklistGroupName: group.names[0],
    picklistGroupSeqNo: group.nonPatient ? 3 : 2,
    localPicklistGroupName: localNames(group.names),
    directiveControls: { nonPatientSpecific: group.nonPatient ? 'Y' : 'N', ...controls },
  };
}

const LABORATORY = orders(
  CLINICAL,
  'LAB',
  ['Laboratory', 'المختبر'],
  [
    concept('LAB001', ['Complete blood count', 'تعداد الدم الكامل']),
    concept('LAB002', ['Fasting glucose', 'سكر الدم الصائم']),
    concept('LAB003', ['Lipid profile', 'تحليل الدهون']),
  ],
);
const RADIOLOGY = orders(
  CLINICAL,
  'RAD',
  ['Radiology', 'الأشعة'],
  [
    concept('RAD001', ['Chest X-ray', 'أشعة سينية للصدر']),
    concept('RAD002', ['Abdominal ultrasound', 'تصوير البطن بالموجات فوق الصوتية']),
  ],
);
const MEDICATION = orders(
  CLINICAL,
  'MED',
  ['Medication', 'الأدوية'],
  [
    concept('MED001', ['Paracetamol 500 mg tablet', 'باراسيتامول 500 ملغ أقراص']),
    concept('MED002', ['Amoxicillin 500 mg capsule', 'أموكسيسيلين 500 ملغ كبسولات']),
  ],
  { isPrescription: 'Y', checkForQuantity: 'Y' },
);
const HOUSEKEEPING = orders(
  DEPARTMENT,
  'HOUSEK',
  ['Housekeeping', 'خدمات النظافة'],
  [concept('HSK001', ['Clean a room', 'تنظيف غرفة']), concept('HSK002', ['Fresh linen', 'بياضات نظيفة'])],
);

/** Options of other screens; they show no tiles. */
const options = (...codes: string[]): DirectiveEntry[] => [
  {
    directiveCode: 'OPTIONS',
    directiveName: 'Options',
    selectedConcepts: codes.map((id) => ({ id, label: id })),
  },
];

export function newCatalogues(): PracticeCatalogue[] {
  const changed = new Date('2026-01-01T06:00:00Z');
  return [
    {
      facilityId: '10',
      changed,
      list: [...functions(), LABORATORY, RADIOLOGY, MEDICATION, HOUSEKEEPING],
      otherContent: options('CANCELB', 'CANCELRCPT', 'CANCELAPPT', 'RESCHEDULEAPPT', 'ALLOWNEWPATBKAPPT'),
    },
    {
      facilityId: '20',
      changed,
      list: [...functions(['OPBILLCNCL', 'REFUND', 'DIRECTSR', 'CANCELDIRCHR']), LABORATORY, HOUSEKEEPING],
    },
    {
      facilityId: '30',
      changed,
      list: functions([
        'RAISEORDRS',
        'DIRECTSR',
        'CANCELDIRCHR',
        'OPBILLRECP',
        'OPBILLCNCL',
        'OPDEPOSIT',
        'REFUND',
      ]),
    },
  ];
}

/** Gives a facility a formulary of its own, as large hospitals have them. */
export function addConcepts(world: World, facilityId: string, count: number): void {
  const perDirective = 100;
  const held = world.catalogues.find((known) => known.facilityId === facilityId)!;
  const numbers = Array.from({ length: count }, (_, index) => String(index + 1).padStart(5, '0'));
  for (let start = 0; start < count; start += perDirective) {
    const section = start / perDirective + 1;
    held.list.push(
      orders(
        CLINICAL,
        `FORM${section}`,
        [`Formulary ${section}`, `دليل الأدوية ${section}`],
        numbers.slice(start, start + perDirective).map((number) =>
          concept(`FRM${number}`, [`Medicine ${number}, 500 mg tablet`, `دواء ${number}، 500 ملغ أقراص`], {
            form: 'TABLET',
            strength: '500 mg',
            route: 'Oral',
            noteMandatory: 'N',
            validityRules: { restrictEventsEncounter: 'N', restrictEventsCount: 0 },
            instructions: 'One tablet three times a day after meals, for five days.',
          }),
        ),
      ),
    );
  }
  held.changed = new Date();
}
