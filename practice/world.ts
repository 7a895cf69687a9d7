import { newCashCounters } from './cash-counters';
import { newCatalogues, type PracticeCatalogue } from './catalogue';
import type { Booked } from './appointments-book';
import { newAppointments } from './appointments-seed';
import { newClinics, newPractitioners, type PracticeClinic, type PracticePractitioner } from './clinics';
import type { UpdateEntry } from '../src/core/state/start-calls';
import type { CashCounterRow, Facility, TeamControls, UserControls } from '../src/core/state/types';
import { newPapers, type Papers } from './documents';
import { newFiles, type Files } from './files';
import { newMessages, type Messages } from './messages';
import { newForms, type Forms } from './forms';
import { newStaff } from './team';
import { townspeople, type PatientRecord } from './families';
import { newPaidInAdvance, type PaidInAdvance } from './prepaid';
import { newBooks, type Books } from './ledger/books';
import { openBooks } from './ledger/seeds';
import type { TaskNews, Workflow } from './tasks';
import { openWork } from './tasks-seed';
import { newCardPayments, type CardPayment } from './terminal';
import type { PracticeVisit } from './visits';
import type { WalletOrder } from './wallet';

export interface Staff {
  personId: string;
  resourceId: string;
  name: string;
  countryCode: string;
  mobile: string;
  /** Nothing until the person has signed up. */
  pin?: string;
  hospitalUser?: { id: string; password: string };
  photoUrl?: string;
  controls: UserControls;
  /** The facilities that this person works in. */
  facilities: string[];
  /** Function codes of the home screen; all when left out. */
  functions?: string[];
  /** With what the person may do in each. */
  teams: { teamId: string; teamName: string; teamUserSettings: TeamControls }[];
  lastSignIn?: { facilityId: string; time: string };
}

export interface Session {
  staff: Staff;
  token: string;
  repositoryToken: string;
  /** The language of the last request. */
  locale?: string;
}

/** Everything that the practice hospital knows; made anew at each start and reset. */
export interface World {
  staff: Staff[];
  sessions: Session[];
  /** Devices that may sign in; a browser's device is taken in at its first check unless `newDevices` is off. */
  devices: Set<string>;
  newDevices: boolean;
  /** The servers do a save once, by its `saveId`; off, they refuse a field that they don't know. */
  savesOnce: boolean;
  /** Newer builds of the app, offered to every phone that registers. */
  builds: UpdateEntry[];
  /** One-time codes by mobile number. */
  codes: Map<string, string>;
  facilities: Facility[];
  catalogues: PracticeCatalogue[];
  clinics: PracticeClinic[];
  practitioners: PracticePractitioner[];
  cashCounters: Record<string, CashCounterRow[]>;
  cardPayments: CardPayment[];
  /** Customers pay at a card terminal as soon as it asks them; off, they hesitate. */
  customersPay: boolean;
  walletOrders: WalletOrder[];
  paidInAdvance: PaidInAdvance[];
  /** Work in several steps, each of which is a task in its turn. */
  workflows: Workflow[];
  /** What phones have not been told yet. */
  taskNews: TaskNews[];
  messages: Messages;
  /** The mobile numbers that got a text message. */
  textMessages: string[];
  papers: Papers;
  files: Files;
  forms: Forms;
  patients: PatientRecord[];
  /** Every visit, past ones too; what was booked and not kept stands among the appointments. */
  visits: PracticeVisit[];
  /** What was ordered, billed and paid. */
  books: Books;
  /** Every place that is taken in a practitioner's day, cancelled ones too. */
  appointments: Booked[];
}

const names = (en: string, ar: string) => ({
  names: [
    { locale: 'en', name: en },
    { locale: 'ar', name: ar },
  ],
});

export function newWorld(): World {
  const clinics = newClinics();
  const practitioners = newPractitioners();
  const patients = townspeople();
  const staff = newStaff();
  const files = newFiles();
  const world: World = {
    staff,
    sessions: [],
    devices: new Set(),
    newDevices: true,
    savesOnce: true,
    builds: [],
    codes: new Map(),
    facilities: [
      {
        fId: '10',
        name: 'City General Hospital',
        facilityLocalName: names('City General Hospital', 'مستشفى المدينة العام'),
        pos: true,
      },
      {
        fId: '20',
        name: 'Harbour Clinic',
        facilityLocalName: names('Harbour Clinic', 'عيادة الميناء'),
        geolocation: '25.2900,51.5400',
        geoRadius: 2,
        geoRadiusUom: 'km',
      },
      {
        fId: '30',
        name: 'Palm Street Clinic',
        facilityLocalName: names('Palm Street Clinic', 'عيادة شارع النخيل'),
      },
    ],
    catalogues: newCatalogues(),
    clinics,
    practitioners,
    cashCounters: newCashCounters(),
    cardPayments: newCardPayments(),
    customersPay: true,
    walletOrders: [],
    paidInAdvance: newPaidInAdvance(),
    textMessages: [],
    workflows: [],
    taskNews: [],
    messages: newMessages(staff, files),
    papers: newPapers(),
    files,
    forms: newForms(),
    visits: [],
    patients,
    appointments: newAppointments(clinics, practitioners, patients),
    books: newBooks(),
  };
  openBooks(world);
  openWork(world);
  return world;
}
