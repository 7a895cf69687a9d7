import type { StatusOption, StepStatuses } from '../task-calls';

/** The statuses to which a step may go: those of the level of the first that comes after its own, or beside it. */
export function offeredOf({ applicableStatus = [], currentStatus }: StepStatuses): StatusOption[] {
  const current = applicableStatus.filter(({ code }) => code === currentStatus).at(-1);
  if (!current) return [];
  const next = applicableStatus.filter(({ seqNo, code }) => seqNo >= current.seqNo && code !== currentStatus);
  return next.filter(({ seqNo }) => seqNo === next[0]!.seqNo);
}
