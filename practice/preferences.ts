import { randomUUID } from 'node:crypto';
import { changePhoto, changePin, getOpenTransactions } from '../src/pages/preferences/preference-calls';
import { hundredths } from '../src/core/texts/money';
import { Failure, Refusal, type Answers } from './answers';
import type { ReceivedFile } from './documents';
import { addressFor, keepFile } from './files';

/** What users change of themselves and of the terminal that they work with. */
export function preferences(answers: Answers): void {
  answers.on(changePin, ['app', 'oldPin', 'newPin'], ({ oldPin, newPin }, { world, staff }) => {
    if (staff.pin !== oldPin) throw new Refusal('The current PIN is wrong.');
    if (!/^\d{4}$/.test(newPin)) throw new Failure('A PIN has 4 digits.', 400);
    staff.pin = newPin;
    const session = world.sessions.filter((known) => known.staff === staff).at(-1)!;
    const token = randomUUID();
    world.sessions.push({ ...session, token });
    return { success: true, token };
  });

  answers.on(changePhoto, ['personId', 'filename'], ({ personId, filename, upload }, { world, staff }) => {
    if (personId !== staff.personId) throw new Refusal('This is the photo of somebody else.');
    const file = upload as unknown as ReceivedFile | undefined;
    if (file && !file.mimetype.startsWith('image/')) throw new Refusal('A photo must be a picture.');
    staff.photoUrl = file && addressFor(world, keepFile(world, filename as string, file), Infinity);
    return { filePublicLink: staff.photoUrl ?? '' };
  });

  answers.on(getOpenTransactions, ['initiatedSource'], ({ initiatedSource }, { world }) =>
    world.cardPayments
      .filter(({ terminal, state }) => terminal === initiatedSource && state === 'open')
      .map(({ transactionId, amount, at }) => ({
        SOURCE_TXN_ID: Number(transactionId) || transactionId,
        TXN_AMOUNT: hundredths(amount),
        TXN_START_DTTM: at,
      })),
  );
}
