import dayjs from 'dayjs';
import type { FormContent, Section } from '../src/core/forms/form-record';
import { DAY } from './dates';
import { KARIM, LAYLA, YOUSEF } from './families';
import { keepFile } from './files';
import { PAIN_NOTE, pain, vitalSigns, woundCare } from './form-contents';
import { HOSPITAL, at } from './ledger/front-desk';
import { DESK, NURSES, inMinutes, type Workflow } from './tasks';
import type { World } from './world';

/** The task to measure a patient's vital signs. */
export const VITALS = 'K502';

const NURSING = { code: 'NURSING', name: { en: 'Nursing', ar: 'التمريض' } };
const PAPERWORK = { code: 'PAPERWORK', name: { en: 'Paperwork', ar: 'الأعمال الورقية' } };

/** What there is to do when a trial or test begins. */
export function openWork(world: World): void {
  const [amina, noor, omar, layla] = world.staff;
  const lastVisit = (of: string) => world.visits.filter(({ patientId }) => patientId === of).at(-1);
  const add = (work: Pick<Workflow, 'taskId' | 'patientId' | 'group' | 'steps'> & Partial<Workflow>) =>
    world.workflows.push({
      facilityId: HOSPITAL,
      visit: lastVisit(work.patientId!),
      owner: amina!,
      eventNo: work.taskId.replace('K', '9'),
      events: [],
      ...work,
    });

  add({
    taskId: 'K501',
    patientId: YOUSEF,
    group: PAPERWORK,
    owner: layla,
    steps: [
      {
        code: 'CALLBACK',
        name: { en: 'Call back about an appointment', ar: 'معاودة الاتصال بشأن موعد' },
        team: DESK,
        status: 'PEND',
        dueBy: today(45),
      },
    ],
  });

  add({
    taskId: VITALS,
    patientId: KARIM,
    group: NURSING,
    events: [{ conceptCode: 'ROUND', name: { en: 'Morning round', ar: 'الجولة الصباحية' }, isUrgent: false }],
    steps: [
      {
        code: 'VITALS',
        name: { en: 'Take vital signs', ar: 'قياس العلامات الحيوية' },
        team: NURSES,
        status: 'PEND',
        dueBy: inMinutes(-50),
        noteTypeCode: 'VITALS',
        noteContent: vitalSigns(),
      },
      {
        code: 'PAIN',
        name: { en: 'Ask about pain', ar: 'السؤال عن الألم' },
        team: NURSES,
        within: 60,
        noteTypeCode: PAIN_NOTE,
        noteContent: pain(),
      },
    ],
  });

  const tests = world.books.charges.filter(
    ({ patientId, kind, moduleId }) => patientId === KARIM && moduleId === 'ORDER' && kind.code === 'LAB',
  );
  add({
    taskId: 'K503',
    patientId: KARIM,
    type: 'ORD',
    group: { code: 'ORDERS', name: { en: 'Orders', ar: 'الطلبات' } },
    directiveCode: 'LAB',
    printsLabels: true,
    events: tests.map((order, index) => ({
      order,
      conceptCode: order.serviceCode,
      name: order.name,
      isUrgent: !index,
    })),
    steps: [
      {
        code: 'LAB',
        name: { en: 'Take blood for the laboratory', ar: 'سحب الدم للمختبر' },
        team: NURSES,
        status: 'PEND',
        dueBy: today(150),
      },
      {
        code: 'INFORM',
        name: { en: 'Inform the patient', ar: 'إبلاغ المريض' },
        team: DESK,
        within: 120,
      },
    ],
  });

  add({
    taskId: 'K504',
    patientId: LAYLA,
    group: NURSING,
    owner: noor,
    events: [
      {
        conceptCode: 'WOUND',
        name: { en: 'Wound on the left knee', ar: 'جرح في الركبة اليسرى' },
        isUrgent: false,
        noteContent: lastDressing(world),
      },
    ],
    steps: [
      {
        code: 'DRESSING',
        name: { en: 'Change the dressing', ar: 'تغيير الضماد' },
        team: NURSES,
        person: layla,
        status: 'PEND',
        dueBy: `${dayjs().add(1, 'day').format(DAY)}T10:00:00`,
        noteTypeCode: 'WOUND',
        noteContent: woundCare(),
      },
    ],
  });

  add({
    taskId: 'K505',
    patientId: '7001242',
    group: PAPERWORK,
    owner: omar,
    steps: [
      {
        code: 'COLLECT',
        name: { en: 'Collect the insurance papers', ar: 'جمع أوراق التأمين' },
        team: DESK,
        person: amina,
        status: 'COMP',
        changedBy: amina!.name,
        changedAt: at(-1, '15:20'),
        dueBy: at(-1, '12:00'),
        outcomes: [{ name: 'PAPERS', value: 'All papers are there' }],
      },
      {
        code: 'SEND',
        name: { en: 'Send the insurance papers', ar: 'إرسال أوراق التأمين' },
        team: DESK,
        status: 'PEND',
      },
    ],
  });
}

/** So many minutes from now, but not tomorrow. */
function today(minutes: number): string {
  const end = `${dayjs().format(DAY)}T23:59:00`;
  const due = inMinutes(minutes);
  return due < end ? due : end;
}

/** How a nurse found a wound last week, with a photo, a drawing and a letter. */
function lastDressing(world: World): FormContent {
  const keep = (name: string, mimetype: string, content: string) =>
    keepFile(world, name, { mimetype, content: Buffer.from(content) });
  const picture = (drawn: string) =>
    keep(
      'random.jpg',
      'image/svg+xml',
      `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 200 200">${drawn}</svg>`,
    );
  const skin = '<rect width="200" height="200" fill="#d9a98a"/>';
  const answers: Record<string, Section['selected']>[] = [
    {
      1: 'Left knee',
      2: 2.5,
      3: new Date(at(-9, '17:30')).toISOString(),
      5: 0,
      6: [picture(`${skin}<ellipse cx="100" cy="105" rx="42" ry="18" fill="#a33"/>`)],
      7: picture(
        '<rect width="200" height="200" fill="#fff"/><ellipse cx="100" cy="100" rx="60" ry="28" fill="none" stroke="#234" stroke-width="4"/>',
      ),
    },
    {
      1: 'Foam',
      2: 'Wound cleaned with saline and dressed.',
      6: [keep('Letter of the surgeon.txt', 'text/plain', 'Please change the dressing once a week.')],
    },
  ];
  const form = woundCare();
  for (const [at, { sections }] of form.topics.entries())
    for (const section of sections) {
      const selected = answers[at]![section.id!];
      if (selected !== undefined) section.selected = selected;
    }
  return form;
}
