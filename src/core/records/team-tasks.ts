import type { Socket } from 'socket.io-client';
import { centralCall } from '../server/call';
import type { Resource } from '../state/resource';
import { sameKey } from '../server/same-key';
import type { TeamTask } from './task';

export const getTeamTasks = centralCall<object, TeamTask[]>('method_user', '/getTeamTasks');

type Tasks = Pick<Resource, 'rawTaskList' | 'todoCount' | 'rawTaskBusy' | 'taskChanges'>;
type Removal = Pick<TeamTask, 'taskUId' | 'assignedTo'>;

/** The list with a task that came in or changed; one task with two assignees is two entries. */
export function withTask(list: readonly TeamTask[], task?: TeamTask): TeamTask[] | undefined {
  if (!task?.taskId || !task.assignedTo) return undefined;
  const at = list.findIndex(
    (entry) => sameKey(entry.taskId, task.taskId) && sameKey(entry.assignedTo, task.assignedTo),
  );
  return at < 0 ? [...list, task] : list.map((entry, index) => (index === at ? task : entry));
}

export function withoutTask(list: readonly TeamTask[], gone?: Removal): TeamTask[] | undefined {
  if (!gone?.taskUId || !gone.assignedTo) return undefined;
  const at = list.findIndex(
    (entry) => sameKey(entry.taskUId, gone.taskUId) && sameKey(entry.assignedTo, gone.assignedTo),
  );
  return list.filter((_, index) => index !== at);
}

/** Takes a new task list and tells everybody who shows it. */
export function setTeamTasks(tasks: Tasks, list: TeamTask[]): void {
  tasks.rawTaskList = list;
  tasks.todoCount = list.length;
  tasks.rawTaskBusy = false;
  tasks.taskChanges.next();
}

/** Keeps the task list current from the events of a socket; called once a socket. */
function followTasks(tasks: Tasks, socket: Socket): void {
  const take = (list?: TeamTask[]) => list && setTeamTasks(tasks, list);
  socket.on('task-added', (task?: TeamTask) => take(withTask(tasks.rawTaskList, task)));
  socket.on('task-removed', (gone?: Removal) => take(withoutTask(tasks.rawTaskList, gone)));
}

/**
 * Opens the line over which the server tells of changed tasks. What it told while the line was down is lost,
 * so `onJoined`, which runs after every connection, loads the list anew.
 */
export async function openTaskSocket(resource: Resource, onJoined: () => void): Promise<void> {
  const { usr_token: token, socketUrl, socketPath } = resource;
  const { io } = await import('socket.io-client');
  // The user may have signed out in the meantime.
  if (token !== resource.usr_token) return;
  const socket = io(socketUrl || location.origin, { path: socketPath, transports: ['websocket'] });
  socket.on('connect', () => {
    socket.emit('join', { userId: resource.personId, teams: resource.teams, token: resource.usr_token });
  });
  socket.on('joined', onJoined);
  followTasks(resource, socket);
  resource.socket = socket;
}
