import { stopLocation } from './geo';
import { noPermissions } from './permissions';
import type { Resource } from './resource';
import type { Facility, Key, UserControls } from './types';

/** What the central server tells about a user who has signed in. */
export interface SignInData {
  entityId: string;
  resourceId: string;
  personId: string;
  name: string;
  photoUrl?: string;
  controls?: UserControls;
  credentials: { token: string; repositoryAccess: { url: string; token: string } };
  facilities: (Facility & { teams?: { teamId?: Key; teamName?: string }[] })[];
  selectedFacility?: Facility;
  multiFacilityJson?: Record<string, string>;
  isMongoRoutes?: Record<string, string[]>;
}

/** Fills the shared state for the user who has just signed in. */
export function fillSignedInUser(resource: Resource, data: SignInData): void {
  const facilities = Array.isArray(data.facilities) ? data.facilities : [];
  resource.entity = data.entityId;
  resource.resourceId = data.resourceId;
  resource.personId = data.personId;
  resource.personName = data.name;
  resource.personUrl = data.photoUrl || PLACEHOLDER_PHOTO;
  resource.controls = data.controls ?? {};
  resource.repositoryAccess = data.credentials.repositoryAccess;
  resource.usr_token = data.credentials.token;
  resource.teams = facilities
    .flatMap((facility) => (Array.isArray(facility.teams) ? facility.teams : []))
    .flatMap(({ teamId, teamName }) => (teamId && teamName ? [{ teamId, name: teamName }] : []));
  resource.facilities = facilities;
  resource.selectedFacility = data.selectedFacility ?? facilities[0];
  resource.multiFacilityJson = data.multiFacilityJson ?? {};
  resource.isMongoRoutes = data.isMongoRoutes ?? {};
}

export const PLACEHOLDER_PHOTO = 'assets/img/user.png';

/** Forgets everything that belongs to the signed-in user. Device, language, labels and start-up results stay. */
export function forgetUser(resource: Resource): void {
  stopLocation(resource);
  resource.socket?.disconnect();
  Object.assign(resource, {
    usr_token: '',
    repositoryAccess: { url: '', token: '' },
    multiFacilityJson: {},
    isMongoRoutes: {},
    entity: undefined,
    resourceId: undefined,
    personId: undefined,
    personName: undefined,
    personUrl: undefined,
    mobileNo: undefined,
    countryCode: undefined,
    controls: undefined,
    teams: [],
    facilities: [],
    selectedFacility: undefined,
    allowedDirectives: [],
    homeDirectives: [],
    permission: noPermissions(),
    allow: true,
    allowCancelBill: false,
    allowCancelReceipt: false,
    allowCancelAppt: false,
    allowReschedule: false,
    allowNewPatientWhileBookAppt: false,
    cashCounter: undefined,
    initiatedSource: undefined,
    activePage: null,
    searchContent: null,
    next: null,
    aptRefresh: false,
    vstRefresh: false,
    selectedClinic: undefined,
    socket: undefined,
    rawTaskList: [],
    rawTaskBusy: false,
    cacheTeamList: [],
    teamChannelCount: {},
    updateCount: 0,
    todoCount: 0,
    defaultScreen: undefined,
    altIdList: undefined,
    prefixList: undefined,
    relationList: undefined,
    attachments: [],
    resetPicklistProcess: false,
  } satisfies Partial<Resource>);
  resource.todoSearch.recent = null;
  resource.todoSearch.groupBy.active = false;
  resource.todoSearch.groupBy.selected = null;
}
