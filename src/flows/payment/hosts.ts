import type { About } from '../../core/screen/about';
import type { LabelKey } from '../../core/texts/labels';
import type { Told } from './ways';

/** The ways to pay, by their codes: cash, card, cheque, paid in advance, wallet, several, and later. */
export type Mode = 'CA' | 'CR' | 'CHQ' | 'ON' | 'WA' | 'ML' | 'LATER';

/** What differs on purpose between the pages that take payment. */
export interface Host {
  /** The ways to pay that it offers, in this order, with their names. */
  modes: Partial<Record<Mode, LabelKey>>;
  texts: Texts;
  /** What a wallet order is for; without it, the clerk types what the wallet says. */
  walletOrder?: (payer: About) => string;
  /** How its save tells of the payment. */
  fields: (told: Told, amount: string, isLater: boolean) => object;
}

interface Texts {
  complete: LabelKey;
  collected: LabelKey;
  /** A negative amount goes back to the patient. */
  paidOut: LabelKey;
  transactionId: LabelKey;
  followTerminal: LabelKey;
  checkFailed: LabelKey;
  tryAgain: LabelKey;
  startFailed: LabelKey;
  typeCard: LabelKey;
  checkStatus: LabelKey;
  reference: LabelKey;
  checkReference: LabelKey;
  outstanding: LabelKey;
  excess: LabelKey;
  cashShare: LabelKey;
  addCard: LabelKey;
  /** Where it shows whether a payment was saved. */
  place: LabelKey;
}

/** Visits and bills name an amount and its settlement. */
const settled = (told: Told, settlementAmount: string) => ({ settlementAmount, ...told });

const VISIT_TEXTS: Texts = {
  complete: 'Complete_button_vReg',
  collected: 'I_have_collected_visit_charge_msg_vReg',
  paidOut: 'I_have_paid_cash_msg_opBl',
  transactionId: 'POS_transaction_id',
  followTerminal: 'Please_folloe_the_instruction_on_pos_machine_vReg',
  checkFailed: 'Payment_is_pending_or_unable_toverify_mg_vReg',
  tryAgain: 'Please_try_again_some_time_msg_vReg',
  startFailed: 'Unable_to_start_new_transaction_msg_vReg',
  typeCard: 'Enter_manually_msg_vReg',
  checkStatus: 'Check_status_msg_vReg',
  reference: 'Payment_ref_pre_vReg',
  checkReference: 'Check_Payment_ref_pre_vReg',
  outstanding: 'Outstanding_amount_vReg',
  excess: 'Excess_amount_vReg',
  cashShare: 'Cash_collected_from_patient_mm_vReg',
  addCard: 'Add_card_mm_vReg',
  place: 'place_bills_pay',
};

export const VISIT: Host = {
  modes: {
    CA: 'cash_mode_of_payment_label_vReg',
    CR: 'card_mode_of_payment_label_vReg',
    ON: 'prepaid_mode_of_payment_label_vReg',
    WA: 'wallet_mode_of_payment_label_vReg',
    ML: 'multi_mode_of_payment_label_vReg',
  },
  texts: VISIT_TEXTS,
  walletOrder: ({ patientId }) => `CV_${patientId}`,
  fields: settled,
};

export const BILL: Host = {
  modes: {
    CA: 'Cash_mode_of_payment_label_unset_opBl',
    CR: 'Card_mode_of_payment_label_unset_opBl',
    CHQ: 'Cheque_mode_of_payment_label_unset_opBl',
    ON: 'Prepaid_mode_of_payment_label_unset_opBl',
    WA: 'Wallet_mode_of_payment_label_unset_opBl',
    ML: 'Multiple_mode_of_payment_label_unset_opBl',
  },
  texts: {
    ...VISIT_TEXTS,
    complete: 'Complete_button_unset_opBl',
    collected: 'I_have_collected_cash_msg_opBl',
    transactionId: 'Pos_transaction_id_label_opBl',
    followTerminal: 'Please_follow_instruction_on_ur_pos_machine_msg_opBl',
    checkFailed: 'Payment_is_pending_or_we_are_unable_msg_opBl',
    tryAgain: 'Please_try_again_some_time_msg_opBl',
    startFailed: 'Unable_to_start_new_transaction_msg_opBl',
    typeCard: 'Enter_manually_button_opBl',
    checkStatus: 'Check_status_button_opBl',
    reference: 'Payment_ref_label_opBl',
    outstanding: 'Outstanding_amount_unset_opBl',
    excess: 'Excess_amount_unset_opBl',
    cashShare: 'Cash_collected_from_patient_opBl',
    addCard: 'Add_card_label_opBl',
  },
  walletOrder: ({ patientId }) => `BILL_${patientId}`,
  fields: settled,
};

export const DEPOSIT: Host = {
  modes: {
    CA: 'Cash_Mode_of_payment_ref_cDep',
    CR: 'Card_Mode_of_payment_ref_cDep',
    WA: 'Wallet_Mode_of_payment_ref_cDep',
  },
  texts: {
    ...VISIT_TEXTS,
    complete: 'take_deposit_cDep',
    collected: 'I_have_collected_the_deposit_amount_as_cash_cDep',
    transactionId: 'Pos_Transaction_id_cDep',
    followTerminal: 'Please_follow_instruction_on_your_pos_machine_update_status_cDep',
    checkFailed: 'Payment_is_still_pending_or_we_are_unable_to_verify_this_transaction_cDep',
    tryAgain: 'Please_try_again_or_enter_payment_details_manually_cDep',
    startFailed: 'Unable_to_start_new_transaction_please_complete_or_cancel_cDep',
    checkStatus: 'Check_status_cDep',
    reference: 'Payment_ref_cDep',
    place: 'place_deposits_pay',
  },
  fields: (told, depositAmount) => {
    const { settlementType: settlementTypeCode, ...rest } = told;
    // Of a typed card, no terminal tells anything.
    const card = told.paymentType === 'CR' && { resHeader: {} };
    return { depositAmount, ...card, ...rest, settlementTypeCode };
  },
};

export const REGISTRATION: Host = {
  modes: {
    CA: 'cash_mode_reg',
    CR: 'card_mode_reg',
    WA: 'wallet_mode_reg',
    LATER: 'later_mode_reg',
  },
  texts: {
    ...VISIT_TEXTS,
    complete: 'Register_patient_cash_reg',
    collected: 'reg_amount_collected_from_patient_reg',
    transactionId: 'Pos_transaction_id_reg',
    followTerminal: 'Please_folloe_ins_on_ur_pos_machine_reg',
    checkFailed: 'Payment_pending_info_or_verify_transaction_reg',
    tryAgain: 'Please_try_again_or_enter_details_reg',
    startFailed: 'Unable_tostart_new_transaction_reg',
    place: 'place_search_pay',
  },
  walletOrder: ({ mobile }) => `REG_${mobile}`,
  // The server knows the charge; it hears only of a card or wallet.
  fields: (told, _amount, isLater) => {
    const chargeIndicator = isLater ? 'YB' : 'Y';
    if (told.paymentType === 'PAYTM') return { chargeIndicator, ...told };
    if (told.paymentType !== 'CR') return { chargeIndicator };
    const { settlementDocRef: cardNumber, bankCode: refNumber, resHeader, posTransactionId } = told;
    return { chargeIndicator, card: 'Y', cardNumber, refNumber, resHeader, posTransactionId };
  },
};
