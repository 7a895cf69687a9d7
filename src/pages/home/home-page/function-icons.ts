import { addIcons } from 'ionicons';
import {
  arrowUndoOutline,
  backspaceOutline,
  businessOutline,
  calendarNumberOutline,
  calendarOutline,
  closeCircleOutline,
  createOutline,
  enterOutline,
  flaskOutline,
  peopleOutline,
  personAddOutline,
  pricetagOutline,
  receiptOutline,
  searchOutline,
  walkOutline,
  walletOutline,
  ellipsisHorizontalCircleOutline,
} from 'ionicons/icons';
import { FUNCTIONS, isFunction, type FunctionCode } from '../../../core/state/functions';

/** For functions of the catalogue that this app doesn't know. */
const UNKNOWN = 'ellipsis-horizontal-circle-outline';

const ICONS: Record<(typeof FUNCTIONS)[FunctionCode]['icon'] | typeof UNKNOWN, string> = {
  'arrow-undo-outline': arrowUndoOutline,
  'backspace-outline': backspaceOutline,
  'business-outline': businessOutline,
  'calendar-number-outline': calendarNumberOutline,
  'calendar-outline': calendarOutline,
  'close-circle-outline': closeCircleOutline,
  'create-outline': createOutline,
  'enter-outline': enterOutline,
  'flask-outline': flaskOutline,
  'people-outline': peopleOutline,
  'person-add-outline': personAddOutline,
  'pricetag-outline': pricetagOutline,
  'receipt-outline': receiptOutline,
  'search-outline': searchOutline,
  'walk-outline': walkOutline,
  'wallet-outline': walletOutline,
  [UNKNOWN]: ellipsisHorizontalCircleOutline,
};
addIcons(ICONS);

export const iconOf = (code: string): string => (isFunction(code) ? FUNCTIONS[code].icon : UNKNOWN);
