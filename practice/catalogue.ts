/*
 * Holds what staff may do and order at each facility, and answers the calls that fetch, search and
 * detail it. Constants built at load time are put together per facility by `newCatalogues`, and
 * `getUserCatalogs` sends only those changed since the client last asked, cut down to the user's
 * functions. Search and detail share `found`, which walks the concepts of one directive and lets a
 * callback pick and shape them. Direct services are searched in the price list instead.
 */
import {
  getConceptControls,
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
import { MEDICINE, chestXray, vaccination } from './form-contents';
import { DIRECT } from './ledger/prices';
import { clinicOf } from './lookups';
import type { World } from './world';

/** What staff may do and order at one facility, and when that last changed. */
export interface PracticeCatalogue extends FacilityCatalogue {
  /**
   * Must be renewed whenever the list changes, as `addConcepts` does; otherwise clients that
   * already hold a copy are not sent the new one.
   */
  changed: Date;
}

/** The user's catalogue of functions and orders. */
export function catalogue(answers: Answers): void {
  answers.on(getUserCatalogs, ['entities', 'app'], ({ updatedOn, entities }, { world, staff }) => {
    // `updatedOn` has to be there, but may be empty: that stands for the epoch, so any later
    // catalogue is sent. A missing or unreadable date is refused.
    const since = updatedOn ? new Date(updatedOn) : new Date(0);
    if (updatedOn === undefined || Number.isNaN(since.valueOf()))
      throw new Failure('updatedOn is no date.', 400);
    // The comparison is strict, so a catalogue changed at exactly `updatedOn` is not sent again.
    // Staff without a `functions` list get the full catalogue.
    const catalogs = world.catalogues
      .filter(({ facilityId, changed }) => staff.facilities.includes(String(facilityId)) && changed > since)
      .map(({ facilityId, list, otherContent }) => ({
        facilityId,
        list: staff.functions ? limited(list, staff.functions) : list,
        otherContent,
      }));
    // The same catalogues are repeated under each entity asked for. If none changed, the reply is
    // an empty list, not entities with empty catalogues.
    return catalogs.length ? entities.map((entityId) => ({ entityId, catalogs })) : [];
  });

  answers.whole(searchCatalog, ['searchStr', 'directiveCode', 'facilityId'], (body, { world }) => {
    const wanted = body.searchStr.toLowerCase();
    // A code that is a kind of direct service is answered from the price list alone. If no name
    // fits there, the concepts are empty and the facility's catalogue is not tried.
    const direct = DIRECT.filter(({ kind }) => kind === body.directiveCode);
    if (direct.length) {
      const concepts = direct
        .filter(({ code, name }) => `${code} ${name.en} ${name.ar}`.toLowerCase().includes(wanted))
        .map(({ code, name, rateOrCharge }) => concept(code, [name.en, name.ar], { rateOrCharge }));
      return { status: 'SUCCESS', directives: [{ directiveCode: body.directiveCode, concepts }] };
    }
    // Matches part of any name, in either language and without regard to case. An empty search
    // text is part of any name, so it finds each concept that has one.
    return found(world, body, (held) => {
      const names = [held.label, ...(held.localLabel ?? []).map(({ name }) => name)];
      if (!names.some((name) => name?.toLowerCase().includes(wanted))) return undefined;
      // The hit is built anew from id and names, so forms and validity rules stay out of search
      // results; `getConceptControls` gives those. `at(-1)` relies on `localNames` putting Arabic
      // last.
      const { id: conceptCode, ...hit } = concept(held.id!, [
        held.label!,
        held.localLabel?.at(-1)?.name ?? held.label!,
      ]);
      return { conceptCode, ...hit };
    });
  });
  // Gives the concept as it is held, with its form and rules. A code that the directive lacks
  // yields SUCCESS with no concepts rather than a failure.
  answers.whole(getConceptControls, ['conceptCode', 'directiveCode', 'facilityId'], (body, { world }) =>
    found(world, body, (held) => (held.id === body.conceptCode ? held : undefined)),
  );
  answers.on(
    getItemStock,
    ['facilityId', 'directiveCode', 'conceptCode', 'locationType', 'locationCode'],
    ({ conceptCode, locationType, ...place }, { world }) => {
      if (locationType !== 'C') throw new Failure(`There is no kind of place ${locationType}.`, 400);
      // Only the lookup matters, with the location code taken as a clinic code; its result is
      // dropped.
      clinicOf(world, { ...place, clinicCode: place.locationCode });
      // The stock is the same at each clinic, and a code that is in no catalogue also counts as
      // 25.
      return OUT_OF_STOCK.includes(conceptCode!) ? 0 : 25;
    },
  );
}

const OUT_OF_STOCK = ['MED002'];

/** What the hospital has for a directive of a facility, in nobody's own catalogue too. */
export function conceptsOf({ catalogues }: World, facilityId: Key, directiveCode: string) {
  // At facility 10, LAB gives LAB001 to LAB003 and then LAB004 from `FURTHER`. Facility 30 has no
  // LAB directive, so there the list is empty and the further concept is withheld too.
  const directive = catalogues
    .find((held) => sameKey(held.facilityId, facilityId))
    ?.list.find((held) => held.directiveCode === directiveCode);
  const concepts = [...(directive?.selectedConcepts ?? []), ...(FURTHER[directiveCode] ?? [])];
  return { directive, concepts: directive ? concepts : [] };
}

/** The directive that something is ordered by. */
export function directiveWith({ catalogues }: World, facilityId: Key, conceptCode: string): string {
  // The first directive in list order wins if a concept stands under several. `FURTHER` is
  // searched as well, so LAB004 leads to LAB although no user's catalogue shows it.
  const directive = catalogues
    .find((held) => sameKey(held.facilityId, facilityId))
    ?.list.find(({ directiveCode, selectedConcepts = [] }) =>
      [...selectedConcepts, ...(FURTHER[directiveCode] ?? [])].some(({ id }) => id === conceptCode),
    );
  if (!directive) throw new Failure(`There is no ${conceptCode}.`, 400);
  return directive.directiveCode;
}

/** The concepts of one directive of a facility that fit, each as it is told. */
function found(
  world: World,
  { facilityId, directiveCode }: { facilityId: Key; directiveCode: string },
  tell: (concept: Concept) => Concept | undefined,
): ConceptsReply {
  // A `tell` that returns undefined drops the concept, so one callback both selects and reshapes.
  const concepts = conceptsOf(world, facilityId, directiveCode)
    .concepts.map(tell)
    .filter((concept) => concept !== undefined);
  return { status: 'SUCCESS', directives: [{ directiveCode, concepts }] };
}

/**
 * Only home page directives are cut; orders and options pass through whatever the user's functions
 * are. Directives are copied because the originals belong to the world and serve other users. One
 * that loses its last concept stays, with an empty list.
 */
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

/**
 * The order counts: `searchCatalog` takes the last entry as the Arabic name.
 */
const localNames = ([en, ar]: Names) => [
  { locale: 'en', name: en },
  { locale: 'ar', name: ar },
];

/**
 * `further` is spread last and would override id or labels. This and `localNames` are called while
 * the module loads, so both must stay above the constants built with them.
 */
const concept = (id: string, names: Names, further: Concept = {}): Concept => ({
  id,
  label: names[0],
  localLabel: localNames(names),
  ...further,
});

/**
 * Concepts that can be found by search but are missing from the catalogues sent to users.
 */
const FURTHER: Record<string, Concept[]> = { LAB: [concept('LAB004', ['Vitamin D', 'فيتامين د'])] };

/** A function whose charges and payments go through the user's cash counter. */
const counter = { prerequisites: { requireCashCounterLogin: true } };

/**
 * The concept codes are what `functions` leaves out per facility and what a user's own function
 * list is matched against, so a renamed code must change there too.
 */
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
  // A directive whose concepts are all left out is kept. For facility 30, QMORDERS and QMBILLING
  // both end up with empty lists.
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

/**
 * Builds a directive with the usual settings. Work without a patient goes to the third picklist
 * group, other orders to the second, behind the home page. `controls` is spread after the default,
 * so it can override `nonPatientSpecific`.
 */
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

/**
 * One object stands in the catalogues of facilities 10 and 20, so a change made in place would
 * show at both, and in other worlds as well.
 */
const LABORATORY = orders(
  CLINICAL,
  'LAB',
  ['Laboratory', 'المختبر'],
  [
    concept('LAB001', ['Complete blood count', 'تعداد الدم الكامل']),
    concept('LAB002', ['Fasting glucose', 'سكر الدم الصائم']),
    concept('LAB003', ['Lipid profile', 'تحليل الدهون']),
  ],
  { duplicateCheck: 'Y' },
);
/** Takes one at a time, and opens its form. */
const RADIOLOGY = {
  ...orders(
    CLINICAL,
    'RAD',
    ['Radiology', 'الأشعة'],
    [
      concept('RAD001', ['Chest X-ray', 'أشعة سينية للصدر'], {
        noteContent: chestXray(),
        noteMandatory: true,
        validityRules: { restrictEventsEncounter: 'Y', restrictEventsCount: 1 },
      }),
      concept('RAD002', ['Abdominal ultrasound', 'تصوير البطن بالموجات فوق الصوتية']),
    ],
    { duplicateCheck: 'Y', copyNoteFromHistory: 'Y' },
  ),
  CEselectionOption: 'S',
  launchClinicalNoteOnSelect: 'Y',
};
/**
 * The setting after the spread replaces the 'N' from `orders`, so the form opens on selection.
 * MED002 is the medicine that `getItemStock` reports as out of stock.
 */
const MEDICATION = {
  ...orders(
    CLINICAL,
    'MED',
    ['Medication', 'الأدوية'],
    [
      concept('MED001', ['Paracetamol 500 mg tablet', 'باراسيتامول 500 ملغ أقراص'], {
        ...MEDICINE,
      }),
      concept('MED002', ['Amoxicillin 500 mg capsule', 'أموكسيسيلين 500 ملغ كبسولات'], {
        ...MEDICINE,
      }),
    ],
    { isPrescription: 'Y', checkForQuantity: 'Y', duplicateCheck: 'Y' },
  ),
  launchClinicalNoteOnSelect: 'Y',
};
/** Its form opens only when it is ordered. */
const VACCINATIONS = orders(
  CLINICAL,
  'VAC',
  ['Vaccinations', 'التطعيمات'],
  [
    concept('VAC001', ['Flu vaccine', 'لقاح الإنفلونزا'], {
      noteContent: vaccination(),
      noteMandatory: true,
    }),
  ],
  { isPrescription: 'Y', duplicateCheck: 'Y' },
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

/**
 * Each call makes new lists, so directives pushed by `addConcepts` stay in one world. The
 * directives made by `orders` are shared constants and must not be altered. The start date is
 * fixed, so a client with a later `updatedOn` gets nothing until a catalogue changes.
 */
export function newCatalogues(): PracticeCatalogue[] {
  const changed = new Date('2026-01-01T06:00:00Z');
  return [
    {
      facilityId: '10',
      changed,
      list: [...functions(), LABORATORY, RADIOLOGY, MEDICATION, VACCINATIONS, HOUSEKEEPING],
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
  // Splits the medicines into directives of at most 100. A count of 250 gives starts 0, 100 and
  // 200: FORM1 and FORM2 are full, and FORM3 holds FRM00201 to FRM00250, since `slice` stops at
  // the end. A count of 0 adds no directive.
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
  // Makes the catalogue newer than what clients hold, so their next `getUserCatalogs` call brings
  // the added directives.
  held.changed = new Date();
}
