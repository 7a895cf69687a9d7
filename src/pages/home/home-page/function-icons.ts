import {
  arrowUndoOutline,
  backspaceOutline,
  businessOutline,
  calendarNumberOutline,
  calendarOutline,
  closeCircleOutline,
  createOutline,
  ellipsisHorizontalCircleOutline,
  enterOutline,
  flaskOutline,
  peopleOutline,
  personAddOutline,
  pricetagOutline,
  receiptOutline,
  searchOutline,
  walkOutline,
  walletOutline,
} from 'ionicons/icons';

const ICONS: Record<string, string> = {
  QMMPPATSRH: searchOutline,
  QMMPREGPAT: personAddOutline,
  EDITPAT: createOutline,
  QMAPPTBK: calendarNumberOutline,
  QMOPMANAPT: calendarOutline,
  QMACROSSAPPT: businessOutline,
  QMOPVSTREG: walkOutline,
  QMOPVSTREGBYAPT: enterOutline,
  CANCELVST: closeCircleOutline,
  QMOPMANQUEU: peopleOutline,
  RAISEORDRS: flaskOutline,
  DIRECTSR: pricetagOutline,
  CANCELDIRCHR: backspaceOutline,
  OPBILLRECP: receiptOutline,
  OPBILLCNCL: closeCircleOutline,
  OPDEPOSIT: walletOutline,
  REFUND: arrowUndoOutline,
};

export function iconOf(functionCode: string): string {
  return ICONS[functionCode] ?? ellipsisHorizontalCircleOutline;
}
