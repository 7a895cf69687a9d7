import { withTask, withoutTask } from './team-tasks';

const first = { taskId: 1, taskUId: 'U1', assignedTo: 'T1' };
const second = { taskId: 2, taskUId: 'U2', assignedTo: 'T1' };
const list = [first, second];
const changed = { ...first, currentStatus: 'DONE' };
const colleague = { ...first, taskUId: 'U3', assignedTo: 'P7' };

it.each([
  ['a new task is appended', colleague, [first, second, colleague]],
  ['a known one is replaced at its place', changed, [changed, second]],
  ['one without an assignee is ignored', { taskId: 9, taskUId: 'U9' }, undefined],
  ['nothing is ignored', undefined, undefined],
])('%s', (_, task, result) => {
  expect(withTask(list, task as typeof first)).toEqual(result);
});

it.each([
  ['a listed task goes', { taskUId: 'U1', assignedTo: 'T1' }, [second]],
  ["a colleague's stays", { taskUId: 'U1', assignedTo: 'P7' }, list],
  ['one without an id is ignored', { assignedTo: 'T1' }, undefined],
])('%s', (_, gone, result) => {
  expect(withoutTask(list, gone as typeof first)).toEqual(result);
});
