import { getUserCache } from '../src/core/state/start-calls';
import { sameKey } from '../src/core/server/same-key';
import type { Key, TeamMember } from '../src/core/state/types';
import { localName } from '../src/core/texts/labels';
import { addToTeam, getLocations, removeFromTeam } from '../src/pages/messages/team-calls';
import { Failure, Refusal, type Answers } from './answers';
import { inLanguage, type Name } from './clinics';
import { at } from './ledger/front-desk';
import { DESK, NURSES } from './tasks';
import type { Staff, World } from './world';

export const TEAMS = [DESK, NURSES];

const member = (team: typeof DESK, teamHead: 'Y' | 'N' = 'N') => ({
  ...team,
  teamUserSettings: { teamHead, assignPractForNurseShift: 'N' as const },
});

/** What colleagues write often. */
const PHRASES: Name[] = [
  { en: 'Please call me back.', ar: 'يرجى معاودة الاتصال بي.' },
  { en: 'The patient is waiting at the front desk.', ar: 'المريض ينتظر في الاستقبال.' },
  { en: 'I will take care of it.', ar: 'سأتولى الأمر.' },
  { en: 'Thank you.', ar: 'شكرًا.' },
];

/** Who works here; each signs in with country code 974. */
export function newStaff(): Staff[] {
  return [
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
      teams: [member(DESK)],
      lastSignIn: { facilityId: '10', time: at(-1, '06:55') },
    },
    {
      personId: 'P1002',
      resourceId: 'R1002',
      name: 'Noor Haddad',
      countryCode: '974',
      mobile: '33445566',
      pin: '1357',
      controls: { geoRestriction: 'Y', allowViewMessage: 'N' },
      facilities: ['20', '10'],
      functions: ['QMMPPATSRH', 'QMOPMANAPT', 'QMOPMANQUEU', 'RAISEORDRS'],
      teams: [member(NURSES)],
      lastSignIn: { facilityId: '20', time: at(-1, '07:10') },
    },
    {
      personId: 'P1003',
      resourceId: 'R1003',
      name: 'Omar Saleh',
      countryCode: '974',
      mobile: '55667788',
      controls: {},
      facilities: ['30'],
      teams: [member(DESK)],
    },
    {
      personId: 'P1004',
      resourceId: 'R1004',
      name: 'Layla Aziz',
      countryCode: '974',
      mobile: '66778899',
      pin: '8642',
      hospitalUser: { id: 'LAZIZ', password: 'practice' },
      controls: {},
      facilities: ['10'],
      teams: [member(DESK, 'Y'), member(NURSES, 'Y')],
      lastSignIn: { facilityId: '10', time: at(-1, '06:50') },
    },
  ];
}

/** The user's teams. */
export function team(answers: Answers): void {
  answers.on(getUserCache, [], ({ locale }, { world }) => ({
    teams: TEAMS.flatMap(({ teamId }) => membersOf(world, teamId)),
    phrases: PHRASES.map((phrase) => ({
      txt: inLanguage(phrase, locale),
      value: inLanguage(phrase, locale),
    })),
  }));

  answers.on(getLocations, ['personIds'], ({ personIds, locale }, { world }) =>
    world.staff.flatMap(({ personId, lastSignIn }) => {
      if (!lastSignIn || !personIds.some((id) => sameKey(id, personId))) return [];
      const facility = world.facilities.find(({ fId }) => fId === lastSignIn.facilityId)!;
      const facilityName = localName(facility.name, facility.facilityLocalName?.names, locale);
      return { person_id: personId, facilityName, lastLogin: lastSignIn.time };
    }),
  );

  answers.on(
    addToTeam,
    ['teamId', 'facilityId', 'personToAdd', 'controls'],
    ({ personToAdd, controls, ...body }, { world, staff }) => {
      const team = headedTeam(staff, body);
      const person = personOf(world, personToAdd);
      const { teamHead, assignPractForNurseShift, ...others } = controls;
      if (!isFlag(teamHead) || !isFlag(assignPractForNurseShift) || Object.keys(others).length)
        throw new Failure('These are no controls of a team.', 400);
      const known = person.teams.find(({ teamId }) => teamId === team.teamId);
      if (known) known.teamUserSettings = controls;
      else person.teams.push({ ...team, teamUserSettings: controls });
      return membersOf(world, team.teamId);
    },
  );

  answers.on(
    removeFromTeam,
    ['teamId', 'facilityId', 'personToRemove'],
    ({ personToRemove, ...body }, { world, staff }) => {
      const team = headedTeam(staff, body);
      const person = personOf(world, personToRemove);
      if (person === staff) throw new Refusal('Nobody removes themselves.');
      person.teams = person.teams.filter(({ teamId }) => teamId !== team.teamId);
      return membersOf(world, team.teamId);
    },
  );
}

const isFlag = (value: unknown) => value === 'Y' || value === 'N';

function personOf({ staff }: World, id: Key): Staff {
  const person = staff.find(({ personId }) => sameKey(personId, id));
  if (!person) throw new Refusal('There is no such person.');
  return person;
}

/** The team that a request names; only its heads change it. */
function headedTeam({ teams, facilities }: Staff, asked: { teamId: Key; facilityId?: Key }) {
  const team = teams.find(({ teamId }) => sameKey(teamId, asked.teamId));
  if (team?.teamUserSettings.teamHead !== 'Y') throw new Refusal('You do not head this team.');
  if (!sameKey(asked.facilityId, facilities[0])) throw new Failure('This team is at another facility.', 400);
  return team;
}

function membersOf({ staff }: World, id: string): TeamMember[] {
  return staff.flatMap(({ personId, name, mobile, photoUrl: imageUrl, teams }) => {
    const controls = teams.find(({ teamId }) => teamId === id)?.teamUserSettings;
    if (!controls) return [];
    return {
      teamId: id,
      personId,
      practitionerName: name,
      teamHead: controls.teamHead,
      mobile,
      imageUrl,
      controls,
    };
  });
}
