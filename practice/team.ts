import { getUserCache } from '../src/core/state/start-calls';
import type { TeamTask } from '../src/core/records/task';
import { getTeamTasks } from '../src/core/records/team-tasks';
import type { Answers } from './answers';
import { KARIM, YOUSEF } from './families';
import { DESK, NURSES, tasksFor } from './tasks';
import type { Staff } from './world';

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
      teams: [DESK],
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
      teams: [NURSES],
    },
    {
      personId: 'P1003',
      resourceId: 'R1003',
      name: 'Omar Saleh',
      countryCode: '974',
      mobile: '55667788',
      controls: {},
      facilities: ['30'],
      teams: [DESK],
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
      teams: [DESK, NURSES],
    },
  ];
}

export function newTasks(): TeamTask[] {
  const lobby = { locationCode: 'LOBBY', facilityId: '10' };
  return [
    {
      ...lobby,
      taskId: 'K501',
      taskUId: 'U501',
      assignedTo: DESK.teamId,
      taskCode: 'CALLBACK',
      taskDetails: { task_desc: 'Call back about an appointment', v_team_long_desc: DESK.teamName },
      taskGroupCode: 'APPT',
      taskGroupDetail: { v_group_desc: 'Appointments' },
      dueByDttm: '2027-01-04T10:00:00',
      patientId: YOUSEF,
      patientInfo: { patientName: 'Yousef Mansour', specialtyName: 'Cardiology', location: 'Main lobby' },
    },
    {
      ...lobby,
      taskId: 'K502',
      taskUId: 'U502',
      assignedTo: NURSES.teamId,
      taskCode: 'VITALS',
      taskDetails: { task_desc: 'Take vital signs', v_team_long_desc: NURSES.teamName },
      taskGroupCode: 'NURSING',
      taskGroupDetail: { v_group_desc: 'Nursing' },
      dueByDttm: '2027-01-04T11:30:00',
      patientId: KARIM,
      patientInfo: { patientName: 'Karim Haddad', specialtyName: 'General medicine', location: 'Main lobby' },
    },
  ];
}

/** The user's teams and their tasks. */
export function team(answers: Answers): void {
  answers.on(getTeamTasks, [], ({ locale }, { world, staff }) => tasksFor(world, staff, locale));

  answers.on(getUserCache, [], (_, { world, staff }) => ({
    teams: staff.teams.flatMap(({ teamId }) =>
      world.staff
        .filter(({ teams }) => teams.some((other) => other.teamId === teamId))
        .map((member) => ({
          teamId,
          personId: member.personId,
          practitionerName: member.name,
          teamHead: member.personId === 'P1004' ? 'Y' : 'N',
          mobile: member.mobile,
          imageUrl: member.photoUrl,
          controls: { teamHead: member.personId === 'P1004' ? 'Y' : 'N', assignPractForNurseShift: 'N' },
        })),
    ),
  }));
}
