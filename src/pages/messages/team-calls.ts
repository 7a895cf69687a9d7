import { centralCall } from '../../core/server/call';
import type { Key, TeamControls, TeamMember } from '../../core/state/types';

/** Where and when somebody last signed in. */
export interface LastPlace {
  person_id: Key;
  facilityName?: string;
  lastLogin?: string;
}

export const getLocations = centralCall<{ personIds: Key[] }, LastPlace[]>('method_persons', '/getlocation');

interface TeamChange {
  teamId: Key;
  facilityId?: Key;
}

/** Adds somebody to a team, or changes what a member may do there; gives the members afterwards. */
export const addToTeam = centralCall<TeamChange & { personToAdd: Key; controls: TeamControls }, TeamMember[]>(
  'method_workflow',
  '/addUserToTeam',
  { saves: true },
);

export const removeFromTeam = centralCall<TeamChange & { personToRemove: Key }, TeamMember[]>(
  'method_workflow',
  '/removeUserFromTeam',
  { saves: true },
);
