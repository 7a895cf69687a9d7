import type { About } from '../../../core/screen/about';
import { showDate } from '../../../core/texts/dates';
import { oneLine } from '../../../core/texts/one-line';
import { amountText, readAmount } from '../../../core/texts/money';
import type { Bill } from '../../../core/records/bill';
import type { MasterReason } from '../../../core/records/master-calls';
import type { PatientInfo } from '../../../core/records/patient';
import type { Visit } from '../../../core/records/visit';
import type { Resource } from '../../../core/state/resource';
import type { PatientEntry } from '../../../flows/pick';
import type { Choice, ChoiceGroup, ChoiceWay } from '../../../widgets/choice-list';
import type { YesNoQuestion } from '../../../widgets/yes-no';

/** What the opening page passes besides the mode. */
export interface PickParams<Row> {
  listData?: Row[];
  title?: string;
  /** The period that bills were searched in. */
  dtm?: { start?: string; end?: string };
  patientForPrint?: About;
  /** Whom it is about: a forced booking, what a reason is given for, the bills. */
  about?: About;
}

/** What the popover shows: a list to choose from, a question, or both. */
export interface Picker {
  title?: string;
  way?: ChoiceWay;
  groups?: ChoiceGroup[];
  /** "Continue" stays grey until a row is marked. */
  greyed?: boolean;
  /** The row that is marked from the start. */
  marked?: Choice;
  question?: YesNoQuestion;
}

type App = Pick<Resource, 'label' | 'currency'>;
type Mode = (params: PickParams<never>, app: App) => Picker;

/** Joins fields and fixed text; an absent field leaves its place empty. */
const line = (fixed: TemplateStringsArray, ...fields: unknown[]) =>
  String.raw({ raw: fixed }, ...fields.map((field) => field ?? ''));

/** Rows that are handed back as the page passed them. */
const choices = <Row>(rows: Row[] | undefined, linesOf: (row: Row) => string[]): Choice[] =>
  (rows ?? []).map((row) => ({ lines: linesOf(row), result: row }));

/** A part of the list for each patient. Servers leave an empty list out, or send null for it. */
const patients = (
  entries: PatientEntry[] | undefined,
  partOf: (found: Required<PatientEntry>, entry: PatientEntry) => Omit<ChoiceGroup, 'about'>,
): ChoiceGroup[] =>
  (entries ?? []).map((entry) => {
    const { patientInfo, appointments, encounters, unsettled } = entry;
    const found = {
      patientInfo,
      appointments: appointments ?? [],
      encounters: encounters ?? [],
      unsettled: unsettled ?? [],
    };
    return { about: { ...patientInfo, detail: patientFacts(patientInfo) }, ...partOf(found, entry) };
  });

const patientLines = ({ patientName, patientId }: PatientInfo) => [line`${patientName}`, line`${patientId}`];

/** What tells a patient from others of the same name. */
const patientFacts = ({ dob, mobile, city }: PatientInfo) => oneLine([showDate(dob), mobile, city]);

/** When a visit was; several of one day differ in their time. */
const visitTime = ({ visitDateTime, visitDate }: Visit) =>
  visitDateTime ? showDate(visitDateTime, 'dateTime') : showDate(visitDate);

const visitLines = (visit: Visit) => [visit.practitionerName || line`${visit.serviceName}`, visitTime(visit)];

const owed = (amount: string | number | undefined, { currency }: App) => {
  const read = readAmount(amount);
  return amount && read !== undefined ? ` - ${currency} ${amountText(read)}` : '';
};

/** What the popover shows in each mode, by the parameter that asks for the mode. */
export const MODES = {
  isSingle: ({ title, listData }: PickParams<PatientInfo>) => ({
    title,
    way: 'confirm',
    groups: [{ choices: choices(listData, patientLines) }],
  }),

  singleCross: ({ title, listData }: PickParams<PatientEntry>) => ({
    title,
    way: 'confirm',
    groups: [{ choices: choices(listData, ({ patientInfo }) => patientLines(patientInfo)) }],
  }),

  isReason: ({ title, listData, about }: PickParams<MasterReason>) => ({
    title,
    way: 'confirm',
    groups: [{ about, choices: choices(listData, ({ value }) => [value]) }],
  }),

  isPickPatient: ({ title, listData }: PickParams<PatientInfo>, app) => ({
    title,
    way: 'tap',
    groups: [
      {
        notice: app.label('Multiple_patients_match_your_search_pApp'),
        choices: choices(listData, patientLines),
      },
    ],
  }),

  isPickBill: ({ title, listData, dtm, about }: PickParams<Bill>, app) => ({
    title,
    way: 'tap',
    groups: [
      {
        about,
        head: `${showDate(dtm?.start)} to ${showDate(dtm?.end)}`,
        choices: choices(
          listData?.filter(({ episodeType }) => episodeType !== 'R'),
          ({ clinicName, episodeType, billNo, billDate, billAmount }) => [
            line`${clinicName} (${episodeType})`,
            line`${billNo}\u00a0\u00a0\u00a0${showDate(billDate)}${owed(billAmount, app)}`,
          ],
        ),
      },
    ],
  }),

  isVisit: ({ listData }: PickParams<PatientEntry>, app) => {
    const groups = patients(listData, ({ patientInfo, appointments }) => ({
      notice: appointments.length > 1 ? app.label('This_patient_has_multiple_appt_pApp') : undefined,
      choices: [
        ...appointments.map((appointment) => ({
          lines: [
            line`${showDate(appointment.appointmentDate)} ${appointment.appointmentTime}`,
            line`${appointment.practitionerName}, ${appointment.clinicName}`,
            line`${app.label('Appt_ref_pApp')} ${appointment.appointmentNo}`,
          ],
          result: { appointment, patientInfo },
        })),
        { lines: [app.label('New_walk_in_visit_pApp')], result: { patientInfo } },
      ],
    }));
    const only = listData?.length === 1 && listData[0]!.appointments?.length === 1;
    return { way: 'confirm', greyed: true, groups, marked: only ? groups[0]!.choices[0] : undefined };
  },

  isBill: ({ listData }: PickParams<PatientEntry>, app) => ({
    way: 'confirm',
    greyed: true,
    groups: patients(listData, ({ patientInfo, encounters, unsettled }, entry) => {
      const patientAlone = {
        lines: [app.label('Select_patient_to_view_pApp')],
        result: { patientSelect: {}, patientInfo, billData: entry },
      };
      const found = [
        ...encounters
          .filter(({ clinicName }) => clinicName)
          .map((encounter) => ({
            lines: [
              line`${encounter.clinicName} (${encounter.episodeType})${owed(encounter.unbilledAmount, app)}`,
              visitTime(encounter),
            ],
            result: { encounter, patientInfo, billData: entry },
          })),
        ...unsettled
          .filter(({ billNo }) => billNo)
          .map((bill) => ({
            lines: [line`${bill.billNo}${owed(bill.billOutStanding, app)}`, showDate(bill.billDate)],
            result: { bill, patientInfo },
          })),
      ];
      return {
        notice: encounters.length > 1 ? app.label('This_patient_has_unbilled_visits_pApp') : undefined,
        choices: found.length ? found : [patientAlone],
      };
    }),
  }),

  isOrder: ({ listData }: PickParams<PatientEntry>, app) => ({
    way: 'confirm',
    greyed: true,
    groups: patients(listData, ({ patientInfo, encounters }) => ({
      notice: encounters.length > 1 ? app.label('This_patient_has_multiple_visit_pApp') : undefined,
      empty: app.label('No_current_visit_for_patient_pApp'),
      choices: encounters.map((encounter) => ({
        lines: visitLines(encounter),
        result: { encounter, patientInfo },
      })),
    })),
  }),

  isActive: ({ listData }: PickParams<PatientEntry>, app) => ({
    way: 'read',
    groups: patients(listData, ({ encounters }) => ({
      notice: encounters.length ? app.label('This_patient_has_one_or_more_visits_pApp') : undefined,
      empty: app.label('No_active_visits_for_patient_pApp'),
      choices: choices(encounters, visitLines),
    })),
    question: {
      no: { text: app.label('Do_not_Proceed_single_pApp'), answer: 'N' },
      yes: { text: app.label('Proceed_single_pApp'), answer: 'Y' },
    },
  }),

  isForceBook: ({ about }, app) => ({
    question: {
      about,
      title: app.label('force_book_head_pApp'),
      message: app.label('force_book_msg_would_you_pApp'),
      no: { text: app.label('force_book_cancel_but_pApp'), answer: '' },
      yes: { text: app.label('force_book_continue_but_pApp'), answer: 'FORCEAPPT' },
    },
  }),

  isVstPrint: ({ patientForPrint }, app) => ({
    question: {
      about: patientForPrint,
      title: app.label('Alert_head_pApp'),
      message: line`${app.label('Do_you_want_to_print_vstLabel_head_pApp')}${patientForPrint?.patientName} ${app.label('question_pApp')}`,
      no: { text: app.label('print_vst_no_but_pApp'), answer: 'N' },
      yes: { text: app.label('print_vst_yes_but_pApp'), answer: 'Y' },
    },
  }),

  isPatientPrint: ({ patientForPrint }, app) => ({
    question: {
      about: patientForPrint,
      title: app.label('Alert_head_pApp'),
      message: line`${app.label('Do_you_want_to_print_patient_label_head_pApp')}${patientForPrint?.patientName}${app.label('question_pApp')}`,
      no: { text: app.label('print_pat_no_but_pApp'), answer: 'N' },
      yes: { text: app.label('print_pat_yes_but_pApp'), answer: 'Y' },
    },
  }),
} satisfies Record<string, Mode>;

export type ModeName = keyof typeof MODES;
