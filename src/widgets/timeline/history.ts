import type { TimelineVisit } from '../../core/records/history-calls';
import { showDate } from '../../core/texts/dates';
import type { LabelKey } from '../../core/texts/labels';

const keyOf = ({ encounterId, appointmentNo, visitDateTime }: TimelineVisit) =>
  [encounterId, appointmentNo, visitDateTime].join('/');

/** The history with one more page of it; a visit that has moved on to this page since is not shown twice. */
export function withPage(history: TimelineVisit[], page: TimelineVisit[]): TimelineVisit[] {
  const known = new Set(history.map(keyOf));
  return [...history, ...page.filter((visit) => !known.has(keyOf(visit)))];
}

/** Puts neighbours of the same year together; the order stays. */
export function byYear(history: TimelineVisit[]): { year: string; visits: TimelineVisit[] }[] {
  const groups: { year: string; visits: TimelineVisit[] }[] = [];
  for (const visit of history) {
    const year = showDate(visit.visitDateTime, 'year');
    if (groups.at(-1)?.year === year) groups.at(-1)!.visits.push(visit);
    else groups.push({ year, visits: [visit] });
  }
  return groups;
}

interface Icon {
  picture: string;
  meaning: LabelKey;
}

/** What became of an appointment, or that there was none; nothing while it can't be told. */
export function iconOf({ appointmentNo, encounterId, visitStatusDesc }: TimelineVisit): Icon | undefined {
  if (encounterId && appointmentNo)
    return { picture: 'calendar_tick', meaning: 'visit_by_appointment_patDet' };
  if (encounterId) return { picture: 'op', meaning: 'walk_in_visit_patDet' };
  if (!appointmentNo) return undefined;
  if (visitStatusDesc === 'DNA') return { picture: 'calendar_red', meaning: 'missed_appointment_patDet' };
  if (visitStatusDesc?.includes('FUTURE'))
    return { picture: 'calendar_up', meaning: 'coming_appointment_patDet' };
  return undefined;
}
