import { LAYLA } from '../practice/families';
import { FrontDesk, at } from '../practice/ledger/front-desk';
import { getUnbilledServices, settleServices } from '../src/core/records/bill-calls';
import { findPatients } from '../src/core/records/patient-calls';
import { getVisits } from '../src/core/records/visit-calls';
import { answersOf, middleOf, slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { pressBack, signIn, textsOf } from './staff';

const ROUNDS = 5;
/** Milliseconds to a server and back. */
const WAY = 150;

/** Bills one visit after another, with all that the clerk taps on the way to the receipt. */
export async function benchCounter(desk: Desk): Promise<Figure[]> {
  const { hospital } = desk;
  const front = new FrontDesk(hospital.world);
  const phone = await desk.phone({ language: 'en', moving: true });
  const text = await textsOf(phone);
  const button = (name: string) => phone.getByRole('button', { name, exact: true });
  await signIn(phone);
  await button('Bills and receipts').click();
  const field = phone.getByLabel(text('patient_identifier_srh'));
  await field.waitFor();
  await slowDown(phone);
  const slowestAnswer = await answersOf(phone);

  const services: number[] = [];
  const steps: [question: number, groups: number, payment: number][] = [];
  const receipts: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    hospital.world.visits = hospital.world.visits.filter(({ patientId }) => patientId !== LAYLA);
    front.visit({ patientId: LAYLA, clinicCode: 'GENM1', visitDateTime: at(0, '00:01') });
    for (const { path } of [findPatients, getVisits, getUnbilledServices, settleServices])
      hospital.misbehave(path, { kind: 'late', milliseconds: WAY });

    await field.fill(LAYLA);
    services.push(await tapped(button(text('search_srh')), `shown('app-unbilled-tab app-payable')`));
    const discount = button(text('Discount_button_unbl_opBl'));
    const question = await tapped(discount, `shown('page-edit-discount-pop button')`);
    const groups = await tapped(
      button(text('by_group_editPop')),
      `shown('page-applydiscountmodal input') && !shown('page-edit-discount-pop')`,
    );
    await pressBack(phone);
    const payment = await tapped(button(text('Continue_reg')), `shown('app-unbilled-tab app-payment')`);
    steps.push([question, groups, payment]);
    await phone.getByLabel(text('I_have_collected_cash_msg_opBl')).check();
    receipts.push(await tapped(button(text('Complete_button_unset_opBl')), `shown('app-outcome')`));
    await button(text('next_patient_opBl')).click();
  }
  const step = Math.max(...[0, 1, 2].map((which) => middleOf(steps.map((times) => times[which]!))));
  return [
    {
      what: `a patient's services to bill, with ${WAY} ms to the server`,
      value: middleOf(services),
      limit: 4,
    },
    { what: 'the slowest step until they are paid', value: step, limit: 2.2 },
    { what: 'their receipt', value: middleOf(receipts), limit: 2.5 },
    { what: 'the slowest answer to a tap on the way', value: await slowestAnswer(), limit: 0.85 },
  ];
}
