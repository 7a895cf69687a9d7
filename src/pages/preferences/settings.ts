import type { LabelKey } from '../../core/texts/labels';

/** A row of the preferences; all but "RESETPICK" open a page of their own. */
export interface SettingItem {
  type: 'PIN' | 'DP' | 'DEFSCREEN' | 'POS' | 'PRINTQ' | 'RESETPICK';
  name: LabelKey;
  /** The name of a registered icon. */
  icon: string;
}

/** A group without items holds the languages. */
export const SETTING_GROUPS: { title: LabelKey; items?: SettingItem[] }[] = [
  {
    title: 'account_pref',
    items: [
      { type: 'PIN', name: 'change_pin_pref', icon: 'keypad-outline' },
      { type: 'DP', name: 'photo_pref', icon: 'person-circle-outline' },
    ],
  },
  { title: 'language_pref' },
  {
    title: 'work_pref',
    items: [
      { type: 'DEFSCREEN', name: 'start_tab_pref', icon: 'apps-outline' },
      { type: 'POS', name: 'terminal_pref', icon: 'card-outline' },
      { type: 'PRINTQ', name: 'print_queue_pref', icon: 'print-outline' },
      { type: 'RESETPICK', name: 'reset_catalogue_pref', icon: 'sync-outline' },
    ],
  },
];
