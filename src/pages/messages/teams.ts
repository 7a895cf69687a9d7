import { sameKey } from '../../core/server/same-key';
import type { Resource } from '../../core/state/resource';
import type { Key, TeamMember } from '../../core/state/types';

type Members = Pick<Resource, 'cacheTeamList'>;

const isOf = (teamId: Key) => (members: TeamMember[]) => sameKey(members[0]?.teamId, teamId);

/** Who is in a team, as far as the phone knows. */
export const membersOf = ({ cacheTeamList }: Members, teamId: Key): TeamMember[] =>
  cacheTeamList.find(isOf(teamId)) ?? [];

/** Takes the members of a team after a change. */
export function replaceMembers(known: Members, teamId: Key, members: TeamMember[]): void {
  const others = known.cacheTeamList.filter((team) => !isOf(teamId)(team));
  known.cacheTeamList = [...others, members];
}

/** Who else could join a team: each person of the other teams once, with nothing yet that they may do there. */
export function candidatesFor({ cacheTeamList }: Members, teamId: Key): TeamMember[] {
  const known = new Set(membersOf({ cacheTeamList }, teamId).map(({ personId }) => String(personId)));
  return cacheTeamList.flat().flatMap((person) => {
    if (known.has(String(person.personId))) return [];
    known.add(String(person.personId));
    return { ...person, teamId, teamHead: 'N', controls: undefined };
  });
}
