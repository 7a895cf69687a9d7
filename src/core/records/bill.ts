import type { Key } from '../state/types';

/** A bill on which something is still to be paid, as the pickers list it. */
export interface OpenBill {
  billNo: string;
  billDate?: string;
  clinicName?: string;
  /** "R" marks a registration bill. */
  episodeType?: string;
  encounterId?: Key;
  billOutStanding?: string | number;
}
