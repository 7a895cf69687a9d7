import type { Clinic, Speciality } from '../core/records/master-calls';
import { sameKey } from '../core/server/same-key';
import type { Facility } from '../core/state/types';

/** A place that the user chose before: a clinic, or a speciality, and the facility that it belongs to. */
export interface RecentChoice {
  facility: Facility;
  clinic?: Clinic;
  speciality?: Speciality;
}

const LONGEST = 5;

const isSame = (one: RecentChoice, other: RecentChoice) =>
  sameKey(one.facility.fId, other.facility.fId) &&
  one.clinic?.clinicCode === other.clinic?.clinicCode &&
  one.speciality?.LONG_DESC === other.speciality?.LONG_DESC;

/** The list with a choice at its front, once. */
export const withRecent = (list: RecentChoice[], choice: RecentChoice): RecentChoice[] =>
  [choice, ...list.filter((other) => !isSame(other, choice))].slice(0, LONGEST);

/** What of a stored list still holds: whole entries of facilities in which the user works, as these are now. */
export function stillKnown(list: unknown, facilities: readonly Facility[]): RecentChoice[] {
  if (!Array.isArray(list)) return [];
  return (list as (Partial<RecentChoice> | null)[]).flatMap((entry) => {
    const facility = facilities.find(({ fId }) => sameKey(fId, entry?.facility?.fId));
    const isWhole = entry?.clinic?.clinicCode || entry?.speciality?.LONG_DESC;
    return facility && isWhole ? { ...entry, facility } : [];
  });
}
