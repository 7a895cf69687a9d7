import { valueOf } from '../src/core/forms/answers';
import { getTeamTasks } from '../src/core/records/team-tasks';
import { sameKey } from '../src/core/server/same-key';
import type { Key } from '../src/core/state/types';
import {
  getTaskDetails,
  updateNotesForEvent,
  updateTaskStatus,
  type TaskUpdate,
} from '../src/pages/tasks/task-calls';
import { Failure, Refusal, type Answers } from './answers';
import { inLanguage } from './clinics';
import { now } from './dates';
import { checkForm, keepForm } from './forms';
import {
  TASK_STATUSES,
  accessionOf,
  currentStep,
  inMinutes,
  isOver,
  tasksFor,
  tellGone,
  tellOf,
  type TaskStatus,
  type WorkStep,
  type Workflow,
} from './tasks';
import { needsWhole } from './spare';
import type { Staff, World } from './world';

/** The tasks of the user's teams, and what they do with them. */
export function taskChanges(answers: Answers): void {
  answers.on(getTeamTasks, [], ({ locale }, { world, staff }) => tasksFor(world, staff, locale));

  answers.on(getTaskDetails, ['taskId'], ({ taskId, patientId, locale }, { world, staff }) => {
    const [, id, taskSeqNo, taskdtlascnno] = /^([^_]+)_S(\d+)_([^_]+)$/.exec(taskId) ?? [];
    if (!id) throw new Failure(`${taskId} names no step of a task.`, 400);
    const step = stepOf(world, staff, { taskId: id, patientId, taskSeqNo, taskdtlascnno })[1];
    return {
      currentStatus: step.status!,
      applicableStatus: Object.entries(TASK_STATUSES).map(([code, { seqNo, name, ...rest }], index) => ({
        ...rest,
        code,
        seqNo: index % 2 ? String(seqNo) : seqNo,
        name: inLanguage(name, locale),
      })),
    };
  });

  answers.on(
    updateTaskStatus,
    ['header', 'taskUpdates', 'printLabels'],
    ({ header, taskUpdates: [update], printLabels }, { world, staff }) => {
      needsWhole(header);
      const [workflow, step] = stepOf(world, staff, update);
      const { currentStatus, newStatus } = update;
      if (currentStatus !== step.status) throw new Refusal('Somebody has changed this task meanwhile.');
      if (!(newStatus in TASK_STATUSES)) throw new Failure(`There is no status ${newStatus}.`, 400);
      const status = newStatus as TaskStatus;
      if (TASK_STATUSES[status].seqNo !== TASK_STATUSES[step.status].seqNo + 1)
        throw new Refusal('The task is not that far yet.');
      checkSender(update, workflow, staff);
      if (printLabels && !(workflow.printsLabels && header.events.some(({ selectedToAck }) => selectedToAck)))
        throw new Refusal('Nothing is acknowledged that has a label.');
      takeForm(world, workflow, step, update);
      changeStatus(world, workflow, status, staff);
    },
  );

  answers.on(
    updateNotesForEvent,
    ['conceptCode', 'eventAscnNo', 'form'],
    ({ conceptCode, eventAscnNo, form }, { world }) => {
      const workflow = world.workflows.find(({ eventNo }) => sameKey(eventNo, eventAscnNo));
      const event = workflow?.events.find((known) => known.conceptCode === conceptCode);
      if (!workflow || !event?.noteContent) throw new Refusal('There is no such form.');
      checkForm(world, form);
      if (workflow.patientId) keepForm(world, workflow.patientId, conceptCode, form);
      event.noteContent = form;
      // Not every server tells of this: every other task does so.
      if (world.workflows.indexOf(workflow) % 2 === 0) tellOf(world, workflow);
    },
  );
}

/** The step that a request names, which must be before the user's teams. */
function stepOf(
  { workflows }: World,
  { teams }: Staff,
  asked: { taskId: Key; patientId?: Key; taskSeqNo?: Key; taskdtlascnno?: Key },
): [Workflow, WorkStep & { status: TaskStatus }] {
  const workflow = workflows.find(({ taskId }) => sameKey(taskId, asked.taskId));
  if (!workflow) throw new Refusal('This task is not there any more.');
  if (String(asked.patientId) !== String(workflow.patientId))
    throw new Failure(`Task ${workflow.taskId} is not for patient ${asked.patientId}.`, 400);
  const step = workflow.steps[Number(asked.taskSeqNo) - 1];
  if (!step || !sameKey(accessionOf(workflow, step), asked.taskdtlascnno))
    throw new Failure(`Task ${workflow.taskId} has no such step.`, 400);
  if (step !== currentStep(workflow)) throw new Refusal('Somebody has changed this task meanwhile.');
  if (!teams.some(({ teamId }) => teamId === step.team.teamId))
    throw new Refusal('This task belongs to another team.');
  return [workflow, step as WorkStep & { status: TaskStatus }];
}

const MOMENT = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d[+-]\d\d:\d\d$/;

function checkSender(update: TaskUpdate, { facilityId }: Workflow, { resourceId }: Staff): void {
  if (update.updatedBy !== resourceId) throw new Failure('Somebody else is named as the sender.', 400);
  if (!sameKey(update.facilityId, facilityId)) throw new Failure('The task is at another facility.', 400);
  if (!MOMENT.test(update.updatedDateTime)) throw new Failure('The time has no UTC offset.', 400);
}

/** A started step with a form is only completed with that form filled; cancelled, it takes none. */
function takeForm(world: World, workflow: Workflow, step: WorkStep, update: TaskUpdate): void {
  const { linkedNoteContent: form, linkedNoteId, outcomes } = update;
  const wantsForm = update.newStatus === 'COMP' && !!step.noteContent;
  if (wantsForm !== !!form)
    throw new Refusal(wantsForm ? 'The form is missing.' : 'No form belongs to this.');
  if (!form) return;
  if (linkedNoteId !== step.noteTypeCode) throw new Failure(`${linkedNoteId} is another form.`, 400);
  if (workflow.patientId) keepForm(world, workflow.patientId, step.code, form);
  else checkForm(world, form);
  step.noteContent = form;
  step.outcomes = (outcomes ?? [])
    .filter(({ value }) => valueOf({ type: 'text', selected: value as string }) !== undefined)
    .map(({ name, value }) => ({ name, value: String(value) }));
}

/** Whoever has the next step hears of it at once. */
function changeStatus(world: World, workflow: Workflow, status: TaskStatus, staff: Staff): void {
  const step = currentStep(workflow)!;
  Object.assign(step, { status, changedBy: staff.name, changedAt: now() });
  if (isOver(status)) {
    tellGone(world, workflow, step);
    const next = currentStep(workflow);
    if (next) Object.assign(next, { status: 'PEND', dueBy: next.within && inMinutes(next.within) });
  }
  tellOf(world, workflow);
}
