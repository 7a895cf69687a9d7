import type { IonNav } from '@ionic/angular/ion-nav';
import { Opener } from './pages';

it('a page is opened with what it needs, and with nothing else', () => {
  // The compiler is what is tested here: each line below must fail to compile.
  const openings = (opener: Opener, nav: IonNav) => [
    // @ts-expect-error The visit is missing.
    opener.push(nav, 'ReviceVisit'),
    // @ts-expect-error This list does not exist.
    opener.modal('SearchMaster', { list: 'river' }),
    // @ts-expect-error The rows are the menu's own business.
    opener.modal('FlagMore', { type: 'MYDEVICE', rows: [] }),
  ];
  expect(openings).toBeDefined();
});
