import dayjs from 'dayjs';
import type { TaskStep } from '../../core/records/task';

export type Progress = 'not-started' | 'pending' | 'overdue' | 'completed';

/** How far a step or a part of it is. Whatever else its status, one that isn't done is pending, or late. */
export function progressOf(
  item: Partial<Pick<TaskStep, 'isComplete' | 'currentStatus' | 'statusOnCompletion' | 'dueByDttm'>>,
  now = Date.now(),
): Progress {
  const { isComplete, currentStatus, statusOnCompletion, dueByDttm } = item;
  if (isComplete || (currentStatus && currentStatus === statusOnCompletion)) return 'completed';
  if (!currentStatus) return 'not-started';
  return dueByDttm && dayjs(dueByDttm).valueOf() < now ? 'overdue' : 'pending';
}

/** How each is drawn. */
export const PROGRESS_LOOKS = {
  'not-started': { icon: 'ellipse-outline', look: '' },
  pending: { icon: 'time-outline', look: 'waiting' },
  overdue: { icon: 'alert-circle', look: 'refused' },
  completed: { icon: 'checkmark-circle', look: 'good' },
} as const satisfies Record<Progress, { icon: string; look: string }>;
