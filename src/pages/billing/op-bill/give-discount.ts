import { inject } from '@angular/core';
import { Opener } from '../../../app/pages';
import { reasonChooser } from '../../../flows/choose-reason';
import type { PatientInfo } from '../../../core/records/patient';
import { amountText } from '../../../core/texts/money';
import { WHOLE_BILL, leftOn, type DiscountWish, type Wise } from './discounts';
import { linesOf, type BillParts } from './services';

/**
 * Gives the bill its way to a discount: `giveDiscount = discountGiver()`, then
 * `await this.giveDiscount(parts, patient)`. It is nothing when the clerk changed their mind, and has no `wish` when
 * the standing discount is to go.
 */
export function discountGiver(): (
  parts: BillParts,
  about: PatientInfo,
) => Promise<{ wish?: DiscountWish } | undefined> {
  const opener = inject(Opener);
  const chooseReason = reasonChooser('discountReason');

  return async ({ groups, discount: standing, deposit }, about) => {
    let typed: Omit<DiscountWish, 'reason'> | undefined = standing;
    const ask = (action: 'ADD' | 'EDIT') => {
      const whole = typed?.entries[WHOLE_BILL];
      const params = {
        action,
        about,
        discountValue: whole?.value,
        discountMode: whole?.type === 'A' ? 'AMT' : 'PER',
        billAmount: amountText(leftOn(linesOf(groups))),
      } as const;
      return opener.popover('editDiscountPopPage', params, {
        cssClass: action === 'ADD' ? 'popover-full-width form-at-top' : 'popover-full-width',
      });
    };

    const enter = async (wise: Wise): Promise<Omit<DiscountWish, 'reason'> | undefined> => {
      if (wise !== 'BILL') {
        const entries = typed?.wise === wise ? typed.entries : {};
        const params = { selectedService: groups, selectedWise: wise, entries, deposit, about };
        return opener.modal('ApplyDiscountModalPage', params);
      }
      const { type = '', discountMode, discountValue } = (await ask('ADD')) ?? {};
      if (type === 'GRP' || type === 'ITM') return enter(type);
      if (type !== 'SET' || !discountValue) return undefined;
      const entry = { type: discountMode === 'AMT' ? 'A' : 'P', value: discountValue } as const;
      return { wise, entries: { [WHOLE_BILL]: entry } };
    };

    if (standing) {
      const chosen = await ask('EDIT');
      if (chosen?.type === 'REM') return {};
      if (chosen?.type !== 'MOD') return undefined;
    }
    // Without a reason, what was typed is shown again, to be mended or given up.
    for (let wise = standing?.wise ?? 'BILL'; ;) {
      const entered = await enter(wise);
      if (!entered) return undefined;
      const reason = await chooseReason('discountReason', { about, showBackdrop: false });
      if (reason) return { wish: { ...entered, reason } };
      ({ wise } = typed = entered);
    }
  };
}
