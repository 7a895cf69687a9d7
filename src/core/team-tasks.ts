import type { Socket } from 'socket.io-client';
import type { Resource } from './resource';
import type { TeamTask } from './types';

type Tasks = Pick<Resource, 'rawTaskList' | 'todoCount' | 'rawTaskBusy' | 'taskChanges'>;
type Removal = Pick<TeamTask, 'taskUId' | 'assignedTo'>;

/** The list with a task that came in or changed; one task with two assignees is two entries. */
export function withTask(list: readonly TeamTask[], task?: TeamTask): TeamTask[] | undefined {
  if (!task?.taskId || !task.assignedTo) return undefined;
  const at = list.findIndex((entry) => entry.taskId === task.taskId && entry.assignedTo === task.assignedTo);
  return at < 0 ? [...list, task] : list.map((entry, index) => (index === at ? task : entry));
}

export function withoutTask(list: readonly TeamTask[], gone?: Removal): TeamTask[] | undefined {
  if (!gone?.taskUId || !gone.assignedTo) return undefined;
  const at = list.findIndex(
    (entry) => entry.taskUId === gone.taskUId && entry.assignedTo === gone.assignedTo,
  );
  return at < 0 ? [...list] : list.filter((_, index) => index !== at);
}

/** Takes a new task list and tells everybody who shows it. */
export function setTeamTasks(tasks: Tasks, list: TeamTask[]): void {
  tasks.rawTaskList = list;
  tasks.todoCount = list.length;
  tasks.rawTaskBusy = false;
  tasks.taskChanges.next();
}

/** Keeps the task list current from the events of a socket; called once a socket. */
export function followTasks(tasks: Tasks, socket: Socket): void {
  const take = (list?: TeamTask[]) => list && setTeamTasks(tasks, list);
  socket.on('task-added', (task?: TeamTask) => take(withTask(tasks.rawTaskList, task)));
  socket.on('task-removed', (gone?: Removal) => take(withoutTask(tasks.rawTaskList, gone)));
}
