import { ChangeDetectionStrategy, Component, Input, ViewChild, type AfterViewInit } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { goBack, goToFirst } from '../../../core/screen/leaving';
import { loadPage, type BarePage } from '../../../app/pages';

/** The pages of one tab, each on top of the one that opened it. */
@Component({
  selector: 'app-tab-stack',
  imports: [IonNav],
  template: '<ion-nav />',
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: ':host([hidden]) { display: none; }',
})
export class TabStack implements AfterViewInit {
  @Input({ required: true }) root!: BarePage;
  @ViewChild(IonNav) private readonly nav!: IonNav;

  async ngAfterViewInit(): Promise<void> {
    const [page, params] = await loadPage(this.root);
    await this.nav.setRoot(page as never, params);
  }

  /** A stack tells its pages when they come and go on it; this tells the top one when the whole tab does. */
  async tell(...events: ('ionViewWillEnter' | 'ionViewDidEnter' | 'ionViewWillLeave' | 'ionViewDidLeave')[]) {
    const page = await this.nav.getActive();
    for (const event of events) page?.element?.dispatchEvent(new CustomEvent(event));
  }

  /** Goes back one page, if it lets the user go; tells whether there was one. */
  back(): Promise<boolean> {
    return goBack(this.nav);
  }

  /** Leaves all pages but the first, if they let the user go; tells whether they did. */
  backToRoot(): Promise<boolean> {
    return goToFirst(this.nav);
  }
}
