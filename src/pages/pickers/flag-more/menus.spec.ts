import { permissionsOf } from '../../../core/state/permissions';
import { menuRows, type MenuRecord, type MenuType, type Rights } from './menus';

const none: Rights = {
  allowCancelBill: false,
  allowCancelReceipt: false,
  permission: permissionsOf([]),
  homeDirectives: [],
  lang: 'ar',
  label: (key) => key,
};
const cancels = { ...none, allowCancelBill: true, allowCancelReceipt: true };
const editor = { ...none, permission: permissionsOf([{ concept_id: 'EDITPAT' }]) };

const homeFunction = (concept_id: string, concept_name: string, localLabel?: string) => ({
  concept_id,
  concept_name,
  localLabel,
  directive_id: '',
  directive_name: '',
});
const booker = {
  ...none,
  homeDirectives: [
    [homeFunction('QMAPPTBK', 'Book (old)')],
    [homeFunction('QMAPPTBK', 'Book', '[{"locale":"ar","name":"حجز"}]'), homeFunction('QMOPVSTREG', 'Visit')],
  ],
};

const opBill = { episodeType: 'O' };
const registration = { episodeType: 'R' };

it.each<[MenuType, string, MenuRecord | undefined, Rights, string]>([
  ['ORDER', 'priorities', undefined, none, 'R U S'],
  ['ORDEROPTIONS', 'an order line', {}, none, 'PRINT CANCEL'],
  ['ORDEROPTIONS', 'no order line', undefined, none, 'PRINT CANCEL'],
  ['ORDEROPTIONS', 'a line that may not be cancelled', { cancelledAllowed: 'N' }, none, 'PRINT'],
  ['ORDEROPTIONS', 'a cancelled line', { lineOrderStatusText: 'Cancelled' }, none, 'PRINT'],
  ['BILLOPTIONS', 'a bill, without rights', opBill, none, 'PRINT'],
  ['BILLOPTIONS', 'a paid bill', { ...opBill, receiptNo: 'RC/1' }, cancels, 'PRINT CANCEL CANCELRPT'],
  ['BILLOPTIONS', 'a bill without a receipt', opBill, cancels, 'PRINT CANCEL'],
  ['BILLOPTIONS', 'a bill, receipts not allowed', {}, { ...none, allowCancelBill: true }, 'PRINT CANCEL'],
  ['BILLOPTIONS', 'a registration bill', registration, cancels, 'PRINT'],
  ['BILLOPTIONS', 'no bill', undefined, cancels, 'PRINT'],
  ['UNSETBILLOPTIONS', 'a bill', opBill, cancels, 'PRINT CANCEL SETTLE'],
  ['UNSETBILLOPTIONS', 'a registration bill', registration, cancels, 'PRINT SETTLE'],
  ['PATOPTIONS', 'a patient, without rights', undefined, none, 'P D PRINTPAT PATDET SMS'],
  ['PATOPTIONS', 'a patient, by an editor', undefined, editor, 'E P D PRINTPAT PATDET SMS'],
  ['PATOPTIONS', 'a patient, by a booker', undefined, booker, 'V P D BA PRINTPAT PATDET SMS'],
  ['order' as MenuType, 'an unknown type', undefined, none, ''],
])('%s offers for %s what the record and the rights allow', (type, _, record, rights, codes) => {
  expect(menuRows(type, record, rights).map((row) => row.code)).toEqual(codes ? codes.split(' ') : []);
});

it('names home functions as the last group does, in the language of the user', () => {
  const texts = menuRows('PATOPTIONS', undefined, booker).map((row) => row.text);
  expect(texts).toContain('حجز');
  expect(texts).toContain('Visit');
});
