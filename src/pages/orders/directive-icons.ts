import { addIcons } from 'ionicons';
import {
  alertCircleOutline,
  clipboardOutline,
  documentTextOutline,
  exitOutline,
  flaskOutline,
  medkitOutline,
  scanOutline,
} from 'ionicons/icons';

addIcons({
  alertCircleOutline,
  clipboardOutline,
  documentTextOutline,
  exitOutline,
  flaskOutline,
  medkitOutline,
  scanOutline,
});

const ICONS: Record<string, string> = {
  LAB: 'flask-outline',
  LABORD: 'flask-outline',
  RAD: 'scan-outline',
  RADORD: 'scan-outline',
  MED: 'medkit-outline',
  PRES: 'medkit-outline',
  CAREPLAN: 'clipboard-outline',
  DISNOTI: 'exit-outline',
  INCDMG: 'alert-circle-outline',
  PATFEED: 'alert-circle-outline',
};

/** The picture of a directive; most have that of a note. */
export const iconOf = (directiveCode: string): string => ICONS[directiveCode] ?? 'document-text-outline';
