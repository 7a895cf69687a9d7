import type { PaymentMode } from '../../core/records/payment';
import type { Ways } from './new-ways';
import type { Way } from './ways';

/** Money that the clerk has taken, and how. */
export interface Taken {
  mode: PaymentMode;
  amount: string;
}

/** What came in by the chosen way, too, before it was known that the patient pays at a machine. */
export function takenBeside(chosen: Way, { cash, card, cheque, several }: Ways, amount: string): Taken[] {
  const byHand: Way[] = [cash, card, cheque, several];
  if (!byHand.includes(chosen) || chosen.missing) return [];
  const { paymentType: mode, ...told } = chosen.fields();
  if ('settlements' in told)
    return told.settlements.map((part) => ({ mode: part.settlementType, amount: part.settlementAmount }));
  return mode ? [{ mode, amount }] : [];
}
