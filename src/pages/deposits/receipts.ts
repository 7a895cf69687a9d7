import { inject } from '@angular/core';
import { getReceiptPrint } from '../../core/records/deposit-calls';
import { pageServer } from '../../core/server/server';
import { Resource } from '../../core/state/resource';
import type { Key } from '../../core/state/types';
import type { LabelKey } from '../../core/texts/labels';
import { htmlPrinter } from '../../flows/print';

/**
 * Gives a page its way to print a deposit's receipt: `printReceipt = receiptPrinter()`, then
 * `await this.printReceipt(patientId, 'DP/345')`.
 */
export function receiptPrinter(notAvailable?: LabelKey): (patientId: Key, receiptNo: Key) => Promise<void> {
  const resource = inject(Resource);
  const server = pageServer();
  const print = htmlPrinter(notAvailable);

  return async (patientId, number) => {
    const receiptNo = String(number);
    const [receiptTypeCode = '', receiptDocNum] = receiptNo.split('/');
    const receipt = {
      facilityId: resource.facilityId,
      patientId,
      receiptTypeCode,
      receiptDocNum,
    };
    const reply = await server.ask(getReceiptPrint, receipt, { busy: 'show_loading_msg' });
    await print(reply?.data, receiptNo);
  };
}
