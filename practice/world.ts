import { newCatalogues, type PracticeCatalogue } from './catalogue';
import { newClinics, type PracticeClinic } from './clinics';
import type { CashCounterRow, Facility, TeamTask, UserControls } from '../src/core/types';
import type { Papers } from './documents';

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
  teams: { teamId: string; teamName: string }[];
}

export interface Session {
  staff: Staff;
  token: string;
  repositoryToken: string;
}

/** Everything that the practice hospital knows; made anew at each start and reset. */
export interface World {
  staff: Staff[];
  sessions: Session[];
  /** Devices that may sign in; a browser's device is taken in at its first check unless `newDevices` is off. */
  devices: Set<string>;
  newDevices: boolean;
  /** One-time codes by mobile number. */
  codes: Map<string, string>;
  facilities: Facility[];
  catalogues: PracticeCatalogue[];
  clinics: PracticeClinic[];
  cashCounters: Record<string, CashCounterRow[]>;
  tasks: TeamTask[];
  papers: Papers;
}

const names = (en: string, ar: string) => ({
  names: [
    { locale: 'en', name: en },
    { locale: 'ar', name: ar },
  ],
});

export function newWorld(): World {
  return {
    staff: [
      {
        personId: 'P1001',
        resourceId: 'R1001',
        name: 'Amina Rahal',
        countryCode: '974',
        mobile: '33112233',
        pin: '2468',
        hospitalUser: { id: 'ARAHAL', password: 'practice' },
        controls: {},
        facilities: ['10', '20', '30'],
        teams: [{ teamId: 'T1', teamName: 'Front desk' }],
      },
    ],
    sessions: [],
    devices: new Set(),
    newDevices: true,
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
    clinics: newClinics(),
    cashCounters: {
      '10': [
        { cashCounterCode: 'C1', cashCounterName: 'Main lobby 1' },
        {
          cashCounterCode: 'C2',
          cashCounterName: 'Main lobby 2',
          LoginBy: 'R2002',
          loginDateTime: '2027-01-01T07:30:00',
        },
      ],
      '20': [{ cashCounterCode: 'H1', cashCounterName: 'Harbour desk' }],
      '30': [],
    },
    tasks: [],
    papers: { photos: {}, documents: {} },
  };
}
