import type { BarePage } from '../app/pages';
import type { Resource } from '../core/state/resource';

export interface Tab {
  page: BarePage;
  icon: string;
  titles: Record<string, string>;
}

/** In the order of the tab bar, which is also that of the start screens. */
export const TABS: readonly Tab[] = [
  { page: 'HomePage', icon: 'apps', titles: { en: 'Actions', ar: 'الإجراءات' } },
  { page: 'ManageAppointmentNew', icon: 'calendar', titles: { en: 'Diary', ar: 'المواعيد' } },
  { page: 'Message', icon: 'chatbubbles', titles: { en: 'Messages', ar: 'رسائل' } },
  { page: 'Todo', icon: 'checkbox', titles: { en: 'Tasks', ar: 'مهام' } },
  { page: 'Preference', icon: 'settings', titles: { en: 'Preferences', ar: 'تفضيلات' } },
];

export const titleOf = ({ titles }: Tab, lang = ''): string => titles[lang] ?? titles['en']!;

/** The tabs that a user may see. */
export function shownTabs(controls: Resource['controls']): Tab[] {
  const hidden: (BarePage | false)[] = [
    controls?.allowViewMessage === 'N' && 'Message',
    controls?.taskListAppl === 'N' && 'Todo',
  ];
  return TABS.filter((tab) => !hidden.includes(tab.page));
}

/** The tab that opens after signing in: the one chosen as default screen, else the first. */
export function startTab({
  controls,
  defaultScreen,
  segementList,
}: Pick<Resource, 'controls' | 'defaultScreen' | 'segementList'>): Tab {
  const place = segementList.map((screen) => screen.code).lastIndexOf(defaultScreen?.code ?? '');
  return shownTabs(controls).find((tab) => tab === TABS[place]) ?? TABS[0]!;
}
