import { sameKey } from '../../../core/server/same-key';
import type { StatusOption, StepStatuses } from '../task-calls';

/** The statuses to which a step may go: those of the level of the first that comes after its own, or beside it. */
export function offeredOf({ applicableStatus = [], currentStatus }: StepStatuses): StatusOption[] {
  const isCurrent = ({ code }: StatusOption) => sameKey(code, currentStatus);
  const levelOf = ({ seqNo }: StatusOption) => Number(seqNo);
  const current = applicableStatus.filter(isCurrent).at(-1);
  if (!current) return [];
  const next = applicableStatus.filter((status) => levelOf(status) >= levelOf(current) && !isCurrent(status));
  return next.filter((status) => levelOf(status) === levelOf(next[0]!));
}

/** Whether a status has its level for itself, and others come after it: it neither cancels nor ends its step. */
export function goesOn({ seqNo }: StatusOption, { applicableStatus = [] }: StepStatuses): boolean {
  const levels = applicableStatus.map((status) => Number(status.seqNo));
  const isAlone = levels.filter((level) => level === Number(seqNo)).length === 1;
  return isAlone && Math.max(...levels) > Number(seqNo);
}
