import { localName, type LabelKey } from '../../../core/texts/labels';
import type { FunctionCode } from '../../../core/state/functions';
import type { Resource } from '../../../core/state/resource';
import type { Reading } from '../../../widgets/chooser';

/** What decides about the rows of a menu: the user's rights, and the language of their texts. */
export type Rights = Pick<
  Resource,
  'allowCancelBill' | 'allowCancelReceipt' | 'permission' | 'homeDirectives' | 'lang' | 'label'
>;

/** The order line or bill that a menu is about. */
export interface MenuRecord {
  cancelledAllowed?: string;
  lineOrderStatusText?: string;
  /** "R" marks a registration bill. */
  episodeType?: string;
  receiptNo?: string;
}

interface Entry {
  code: string;
  icon?: string;
  /** The text; without it, the entry has the name of the home function `home`. */
  label?: LabelKey;
  /** Only for users with this home function. */
  home?: FunctionCode;
  offered?: (record: MenuRecord | undefined, rights: Rights) => boolean;
}

const cancellableOrder = (order: MenuRecord | undefined) =>
  order?.cancelledAllowed !== 'N' && order?.lineOrderStatusText !== 'Cancelled';
const cancellableBill = (bill: MenuRecord | undefined) => !!bill && bill.episodeType !== 'R';

const CANCEL_BILL = {
  code: 'CANCEL',
  icon: 'close-circle-outline',
  label: 'cancel_bill_fMore',
  offered: (bill, { allowCancelBill }) => allowCancelBill && cancellableBill(bill),
} as const satisfies Entry;

const MENUS = {
  ORDER: [
    { code: 'R', icon: 'routine', label: 'routine_fMore' },
    { code: 'U', icon: 'urgent', label: 'urgent_fMore' },
    { code: 'S', icon: 'stat', label: 'stat_fMore' },
  ],
  PATOPTIONS: [
    { code: 'V', home: 'QMOPVSTREG' },
    { code: 'VC', home: 'QMOPVSTREGBYAPT' },
    { code: 'E', label: 'Edit_patient_fMore', offered: (_, { permission }) => permission.editPat },
    { code: 'P', label: 'patient_photo_fMore' },
    { code: 'D', label: 'patient_documents_fMore' },
    { code: 'BA', home: 'QMAPPTBK' },
    { code: 'PRINTPAT', label: 'Print_patient_label_fMore' },
    { code: 'PATDET', label: 'patient_details_fMore' },
    { code: 'SMS', label: 'send_patient_id_fMore' },
  ],
  ORDEROPTIONS: [
    { code: 'PRINT', icon: 'print-outline', label: 'print_fMore' },
    { code: 'CANCEL', icon: 'close-circle-outline', label: 'cancel_fMore', offered: cancellableOrder },
  ],
  BILLOPTIONS: [
    { code: 'PRINT', icon: 'print-outline', label: 'print_fMore' },
    CANCEL_BILL,
    {
      code: 'CANCELRPT',
      icon: 'close-circle-outline',
      label: 'cancel_receipt_fMore',
      offered: (bill, { allowCancelReceipt }) =>
        allowCancelReceipt && cancellableBill(bill) && !!bill?.receiptNo,
    },
  ],
  UNSETBILLOPTIONS: [
    { code: 'PRINT', icon: 'print-outline', label: 'print_fMore' },
    CANCEL_BILL,
    { code: 'SETTLE', icon: 'wallet-outline', label: 'settle_bill_fMore' },
  ],
  MYDEVICE: [{ code: 'COPY', icon: 'copy-outline', label: 'copy_device_id_fMore' }],
} as const satisfies Record<string, readonly Entry[]>;

export type MenuType = keyof typeof MENUS;
export type MenuCode = (typeof MENUS)[MenuType][number]['code'];

export interface MenuRow extends Reading {
  code: MenuCode;
}

/** The rows of a menu for a record and a user, with their texts. */
export function menuRows(type: MenuType, record: MenuRecord | undefined, rights: Rights): MenuRow[] {
  const entries: readonly Entry[] = MENUS[type] ?? [];
  const functions = rights.homeDirectives.flat();
  return entries.flatMap(({ code, icon, label, home, offered }) => {
    const held = functions.filter((row) => row.concept_id === home).at(-1);
    if ((home && !held) || offered?.(record, rights) === false) return [];
    const text = label ? rights.label(label) : localName(held?.concept_name, held?.localLabel, rights.lang);
    return [{ code: code as MenuCode, icon, text }];
  });
}
