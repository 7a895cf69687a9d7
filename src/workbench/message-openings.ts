import type { Opening } from './openings';

const COLLEAGUES = Array.from({ length: 100 }, (_, index) => ({
  id: `P${index}`,
  name: `Colleague ${index + 1}`,
}));

export const MESSAGE_OPENINGS: Opening[] = [
  {
    name: 'Note of a task',
    page: 'ChatBox',
    params: {
      selectedTeam: { teamId: 'K502' },
      taskContext: true,
      taskDetail: { taskDetailAcsnNo: 'D502', taskId: 'K502' },
    },
  },
  { name: 'Colleagues to tag', page: 'ChatUser', params: { data: COLLEAGUES } },
  {
    name: 'Patients to tag',
    page: 'ChatUser',
    params: { data: [{ id: '7001200', name: 'Karim Haddad' }], patients: true },
  },
  { name: 'Print job', page: 'PrintJobDetailPage' },
];
