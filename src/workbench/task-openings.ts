import type { TaskStep, TeamTask } from '../core/records/task';
import type { Opening } from './openings';

const step = (taskSeqNo: number, taskDesc: string, further: Partial<TaskStep>): TaskStep => ({
  taskSeqNo,
  taskDesc,
  taskdetailacsnno: taskSeqNo,
  assignedTeamId: 'T2',
  assignedTo: 'Clinic nurses',
  ...further,
});

const done = { isComplete: true, currentStatus: 'COMP', statusOnCompletion: 'COMP', statusDesc: 'Completed' };

const ADMISSION: TeamTask = {
  taskId: 'K1',
  taskUId: 'K1-2',
  assignedTo: 'T2',
  patientId: '7001200',
  patientInfo: { patientName: 'Karim Haddad', dob: '1984-05-02', sex: 'M' },
  taskGroup: {
    tasks: [
      step(1, 'Prepare the room', {
        ...done,
        statusUpdatedBy: 'Noor Haddad',
        statusDttm: '2027-01-02T12:30:00',
        dueByDttm: '2027-01-02T10:00:00',
        outcomes: [{ value: 'Room 12' }],
      }),
      step(2, 'Admit the patient', {
        currentStatus: 'STRT',
        statusDesc: 'Started',
        subTasks: [
          { taskName: 'Wristband', outComeValue: '', ...done },
          { taskName: 'Allergies', outComeValue: 'Penicillin', ...done },
          { taskName: 'Consent', outComeValue: '', currentStatus: 'PEND' },
        ],
      }),
      step(3, 'Tell the practitioner', {}),
    ],
  },
};

export const TASK_OPENINGS: Opening[] = [
  { name: 'Progress of a task with parts', page: 'TaskFlow', as: 'page', params: { data: ADMISSION } },
  {
    name: 'Filter with all kinds of choices',
    page: 'FilterCmp',
    params: {
      data: {
        groupType: 'button',
        group: [
          { name: 'team', desc: 'Team' },
          { name: 'place', desc: 'Place', selected: true },
        ],
        sort: [
          { name: 'Time', selected: false },
          { name: 'Name', selected: false },
        ],
        sortBy: { name: 'Time', selected: true },
        filter: [
          {
            label: 'Show',
            type: 'button',
            options: [{ name: 'Urgent', icon: 'checkmark', selected: true }, { name: 'Mine' }],
          },
          {
            label: 'States',
            type: 'tags',
            options: [{ name: 'Pending', cssClass: 'chip waiting' }, { name: 'Started' }],
          },
          {
            label: 'Marked',
            type: 'segment',
            options: [{ name: 'All' }, { name: 'Marked', value: 'icon' }],
          },
        ],
      },
    },
  },
];
