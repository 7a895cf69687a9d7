import { reopenTaskSocket } from '../records/team-tasks';
import { takeFacility } from './facility-settings';
import { stopLocation } from './geo';
import type { Resource } from './resource';
import type { Facility, Key, UserControls } from './types';
import { UserState } from './user-state';

/** What the central server tells about a user who has signed in. */
export interface SignInData {
  entityId: string;
  resourceId: string;
  personId: string;
  name: string;
  photoUrl?: string;
  controls?: UserControls;
  credentials: { token: string; repositoryAccess: { url: string; token: string } };
  facilities: SentFacility[];
  selectedFacility?: SentFacility;
  multiFacilityJson?: Record<string, string>;
  isMongoRoutes?: Record<string, string[]>;
}

/** A facility names its id in one of two ways. */
type SentFacility = Omit<Facility, 'fId'> & { fId?: Key; facilityId?: Key };

/** The last user of this phone, as kept under "userContext". */
export interface StoredUser {
  mobile?: string;
  countryCode?: string;
  personId?: string;
  personName?: string;
  photoUrl?: string;
}

/** Fills the shared state for the user who has just signed in. */
export function fillSignedInUser(resource: Resource, data: SignInData): void {
  const facilities = Array.isArray(data.facilities) ? data.facilities.map(facilityOf) : [];
  resource.entity = data.entityId;
  resource.resourceId = data.resourceId;
  resource.personId = data.personId;
  resource.personName = data.name;
  resource.personUrl = data.photoUrl || PLACEHOLDER_PHOTO;
  resource.controls = data.controls ?? {};
  takeCredentials(resource, data);
  resource.teams = facilities
    .flatMap((facility) => (Array.isArray(facility.teams) ? facility.teams : []))
    .flatMap(({ teamId, teamName }) => (teamId && teamName ? [{ teamId, name: teamName }] : []));
  resource.facilities = facilities;
  takeFacility(resource, data.selectedFacility ? facilityOf(data.selectedFacility) : facilities[0]);
  resource.multiFacilityJson = data.multiFacilityJson ?? {};
  resource.isMongoRoutes = data.isMongoRoutes ?? {};
}

const facilityOf = (sent: SentFacility): Facility => ({ ...sent, fId: (sent.fId ?? sent.facilityId)! });

/** What the servers know the user by from now on. */
export function takeCredentials(resource: Resource, { credentials }: SignInData): void {
  resource.repositoryAccess = credentials.repositoryAccess;
  resource.usr_token = credentials.token;
  reopenTaskSocket(resource);
}

export const PLACEHOLDER_PHOTO = 'assets/img/user.png';

/** Forgets everything that belongs to the signed-in user. Device, language, labels and start-up results stay. */
export function forgetUser(resource: Resource): void {
  stopLocation(resource);
  resource.socket?.disconnect();
  Object.assign(resource, new UserState());
}
