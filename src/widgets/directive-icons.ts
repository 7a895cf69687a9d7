import {
  alertCircleOutline,
  clipboardOutline,
  documentTextOutline,
  exitOutline,
  flaskOutline,
  medkitOutline,
  scanOutline,
} from 'ionicons/icons';

const ICONS: Record<string, string> = {
  LAB: flaskOutline,
  LABORD: flaskOutline,
  RAD: scanOutline,
  RADORD: scanOutline,
  MED: medkitOutline,
  PRES: medkitOutline,
  CAREPLAN: clipboardOutline,
  DISNOTI: exitOutline,
  INCDMG: alertCircleOutline,
  PATFEED: alertCircleOutline,
};

/** What an icon element draws its lines by, which a mask has to bring along. */
const LINES =
  '<style>.ionicon{stroke:black}.ionicon-fill-none{fill:none}.ionicon-stroke-width{stroke-width:32}</style>';

/** The picture of a directive, as a mask; most have that of a note. */
export const iconOf = (directiveCode: string): string =>
  `url("${(ICONS[directiveCode] ?? documentTextOutline).replace('<path', `${LINES}<path`)}")`;
