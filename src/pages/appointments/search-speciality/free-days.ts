import type { AvailabilityRow } from '../../../core/records/appointment-calls';
import { freeStarts } from '../../../core/records/availability';
import { groupData } from '../../../core/texts/group';
import type { Hospital } from '../speciality-calls';

/** The days on which a slot can still be had. */
export const withFreeSlots = (rows: readonly AvailabilityRow[], now = new Date()): AvailabilityRow[] =>
  rows.filter(({ slots, date }) => freeStarts(slots, date, now).length);

/** Each day once, whoever is free on it. */
export const datesOf = (rows: readonly AvailabilityRow[]): string[] =>
  [...new Set(rows.map(({ date }) => date))].sort();

/** A hospital with the first day on which it has somebody free. */
export interface FreeHospital extends Hospital {
  date?: string;
}

/** The hospitals of some free days; who can see the patient first comes first. */
export const hospitalsOf = (rows: readonly AvailabilityRow[]): FreeHospital[] =>
  groupData(rows, ({ facilityId }) => String(facilityId))
    .map((own) => ({
      facilityId: own[0]!.facilityId!,
      longName: own[0]!.facilityName ?? '',
      date: datesOf(own)[0],
    }))
    .sort((one, other) => one.date!.localeCompare(other.date!));
