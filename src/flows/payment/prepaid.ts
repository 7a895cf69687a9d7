import { getTransactionByRef, type PrepaidPayment } from '../../core/records/prepaid';
import type { PaymentIn } from '../../core/records/payment';
import type { Key } from '../../core/state/types';
import type { LabelKey } from '../../core/texts/labels';
import { readAmount } from '../../core/texts/money';
import type { Desk } from './machines';
import type { Way } from './ways';

/** What the patient has paid online before. It counts only as it was found, and for what it covers. */
export class Prepaid implements Way {
  found?: PrepaidPayment;
  private typed = '';

  constructor(
    private readonly desk: Desk,
    private readonly patientId: () => Key | undefined,
    private readonly charge: () => number | undefined,
    private readonly checkAction: LabelKey,
  ) {}

  get refNo(): string {
    return this.typed;
  }
  set refNo(refNo: string) {
    this.typed = refNo;
    this.found = undefined;
  }

  get action(): LabelKey | undefined {
    return this.found ? undefined : this.checkAction;
  }

  get missing(): LabelKey | undefined {
    if (!this.refNo) return 'type_reference_pay';
    return this.found && !this.covers ? 'prepaid_too_small_pay' : undefined;
  }

  /** In hundredths. */
  get amount(): number {
    return readAmount(this.found?.amount) ?? 0;
  }

  get covers(): boolean {
    return !!this.found && this.amount >= (this.charge() ?? Infinity);
  }

  async prepare(): Promise<boolean> {
    if (this.found) return true;
    const sought = { patientId: this.patientId() ?? '', refNumber: this.refNo };
    this.found = (await this.desk.server.ask(getTransactionByRef, sought, { busy: 'show_loading_msg' }))
      ?.data;
    return false;
  }

  /** Whether something was paid for an appointment; nothing when nobody could say. */
  async findFor(appointmentNo: Key): Promise<boolean | undefined> {
    const options = { busy: 'show_loading_msg', tell: 'failures' } as const;
    // What was found before may be used up by now.
    this.refNo = '';
    const reply = await this.desk.server.ask(getTransactionByRef, { appointmentNo }, options);
    if (!reply?.data) return reply && false;
    if (readAmount(reply.data.amount) === undefined) return undefined;
    this.typed = reply.data.refNo;
    this.found = reply.data;
    return true;
  }

  fields(): PaymentIn<'ON'> {
    const { refNo: settlementDocRef, found } = this;
    const transactionId = found!.transactionId;
    return { paymentType: 'ON', settlementType: 'ON', settlementDocRef, bankCode: '', transactionId };
  }
}
