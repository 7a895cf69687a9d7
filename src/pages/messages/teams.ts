import { sameKey } from '../../core/server/same-key';
import type { Resource } from '../../core/state/resource';
import type { Key, TeamMember } from '../../core/state/types';

type Members = Pick<Resource, 'cacheTeamList' | 'formerMembers'>;

const isOf = (teamId: Key) => (members: TeamMember[]) => sameKey(members[0]?.teamId, teamId);

/** Who is in a team, as far as the phone knows. */
export const membersOf = ({ cacheTeamList }: Pick<Members, 'cacheTeamList'>, teamId: Key): TeamMember[] =>
  cacheTeamList.find(isOf(teamId)) ?? [];

/** Takes the members of a team after a change. */
export function replaceMembers(known: Members, teamId: Key, members: TeamMember[]): void {
  known.formerMembers.push(...membersOf(known, teamId));
  const others = known.cacheTeamList.filter((team) => !isOf(teamId)(team));
  known.cacheTeamList = [...others, members];
}

/**
 * Who else could join a team: each person of the other teams, and whoever was taken out of one, once, with nothing yet
 * that they may do there.
 */
export function candidatesFor({ cacheTeamList, formerMembers }: Members, teamId: Key): TeamMember[] {
  const known = new Set(membersOf({ cacheTeamList }, teamId).map(({ personId }) => String(personId)));
  return [...cacheTeamList.flat(), ...formerMembers].flatMap((person) => {
    if (known.has(String(person.personId))) return [];
    known.add(String(person.personId));
    return { ...person, teamId, teamHead: 'N', controls: undefined };
  });
}
