import type { FormContent, Outcome } from '../../core/forms/form-record';
import type { TaskEvent, TeamTask } from '../../core/records/task';
import { centralCall } from '../../core/server/call';
import type { Key } from '../../core/state/types';

/** A status of a step; `seqNo` is its place in the workflow, which several may share. */
export interface StatusOption {
  code: string;
  name: string;
  seqNo: number | string;
  /** "N": the step gets there without its form. */
  noteApplicable?: 'N';
}

export interface StepStatuses {
  applicableStatus?: StatusOption[];
  currentStatus: string;
}

/** How a request for its statuses names a step of a task. */
export const stepKey = (taskId: Key, step: { taskSeqNo: number; taskdetailacsnno: Key }): string =>
  `${taskId}_S${step.taskSeqNo}_${step.taskdetailacsnno}`;

/** The statuses of a step, which `stepKey` names. */
export const getTaskDetails = centralCall<{ taskId: string; patientId?: Key }, StepStatuses>(
  'method_workflow',
  '/getTaskDetails',
);

/** What a task is about, with what the user has acknowledged of it. */
export type Acknowledged = Omit<NonNullable<TeamTask['taskDetails']>, 'events'> & {
  events: (TaskEvent & { selectedToAck?: boolean })[];
};

export interface TaskUpdate {
  entityId?: string;
  facilityId?: Key;
  patientId?: Key;
  taskId: Key;
  taskSeqNo: number;
  currentStatus: string;
  newStatus: string;
  updatedBy?: string;
  /** With its UTC offset. */
  updatedDateTime: string;
  /** The form that came with the change. */
  linkedNoteId: string | null;
  linkedNoteContent: FormContent | null;
  outcomes: Outcome[] | null;
  taskdtlascnno: Key;
  encounterSeq?: Key;
}

export interface TaskStatusUpdate {
  header: Acknowledged;
  taskUpdates: [TaskUpdate];
  /** For what is acknowledged. */
  printLabels: boolean;
}

/** Moves one step to its next status. */
export const updateTaskStatus = centralCall<TaskStatusUpdate, unknown>(
  'method_workflow',
  '/updateTaskStatus',
  { saves: 'once' },
);

/** Keeps the changed form of one of the things that a task is about. */
export const updateNotesForEvent = centralCall<
  { conceptCode: string; eventAscnNo?: Key; form: FormContent },
  unknown
>(undefined, 'api/workflow/updateNotesForEvent', { saves: true, unjudged: true });
