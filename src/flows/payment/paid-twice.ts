import type { About } from '../../core/screen/about';
import type { LabelKey } from '../../core/texts/labels';
import type { Host } from './hosts';
import type { Desk } from './machines';
import type { Ways } from './new-ways';

/** The mode in which the clerk has taken money, too, before it was known that the patient pays at a machine. */
export function takenBeside({ cash, card, cheque, several }: Ways, { modes }: Host): LabelKey | undefined {
  if (cash.collected) return modes.CA;
  if (!card.missing) return modes.CR;
  if (!cheque.missing) return modes.CHQ;
  return several.missing ? undefined : modes.ML;
}

/** What came in twice stands on the screen until the clerk has given it back. */
export async function askToGiveBack(
  { resource, dialogs }: Desk,
  mode: LabelKey,
  amount: string,
  about: About,
): Promise<void> {
  const taken = `${resource.label(mode)} ${resource.currency}\u00a0${amount}`;
  await dialogs.ask({
    about,
    message: resource.label('paid_twice_pay').replace('{taken}', taken),
    strong: [taken],
    closable: false,
    buttons: [{ text: resource.label('given_back_pay'), value: true }],
  });
}
