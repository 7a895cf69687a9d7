import type { TeamMember } from '../../core/state/types';
import { candidatesFor, replaceMembers } from './teams';

it('offers whoever was taken out of their only team by mistake once, with nothing that they may do', () => {
  const member = (teamId: string, personId: string) =>
    ({ teamId, personId, practitionerName: personId, teamHead: 'Y', controls: {} }) as TeamMember;
  const [amina, omar, noor] = [member('T1', 'Amina'), member('T1', 'Omar'), member('T2', 'Noor')];
  const known = { cacheTeamList: [[amina, omar], [noor]], formerMembers: [] };
  replaceMembers(known, 'T1', [amina]);
  replaceMembers(known, 'T1', [amina]);
  const offered = candidatesFor(known, 'T1');
  expect(offered.map(({ personId, teamHead, controls }) => [personId, teamHead, controls])).toEqual([
    ['Noor', 'N', undefined],
    ['Omar', 'N', undefined],
  ]);
});
