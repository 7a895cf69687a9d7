import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  ElementRef,
  QueryList,
  ViewChildren,
  inject,
  type OnInit,
} from '@angular/core';
import { IonBadge, IonIcon, IonLabel, IonTabBar, IonTabButton, type BackButtonEvent } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { apps, calendar, chatbubbles, checkbox, settings } from 'ionicons/icons';
import { GeneralService } from '../../../core/state/general-service';
import { groupData } from '../../../core/texts/group';
import { Resource } from '../../../core/state/resource';
import { Server } from '../../../core/server/server';
import { getUserCache } from '../../../core/state/start-calls';
import { getTeamMessages } from '../../../core/records/team-messages';
import { getTeamTasks, loadTeamTasks, openTaskSocket } from '../../../core/records/team-tasks';
import { keyboard } from '../../../platform/keyboard';
import { log } from '../../../platform/log';
import { store } from '../../../platform/store';
import { FacilityChange } from '../../../flows/facility-change';
import { OpenPayments } from '../../../flows/payment/open-payments';
import { UnreadMessages } from '../../../flows/unread-messages';
import { TabStack } from './tab-stack';
import { shownTabs, startTab, titleOf, type Tab } from '../../../flows/tabs';

addIcons({ apps, calendar, chatbubbles, checkbox, settings });

/** Milliseconds between two counts of new messages. */
const COUNT_MESSAGES_AGAIN = 5 * 60_000;

/** The five tabs in which a signed-in user works. */
@Component({
  selector: 'page-tab-home',
  imports: [IonBadge, IonIcon, IonLabel, IonTabBar, IonTabButton, TabStack],
  templateUrl: './tab-home.html',
  styleUrl: './tab-home.css',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '(document:ionBackButton)': 'onBackKey($event)', '(document:visibilitychange)': 'wake()' },
})
export class TabHome implements OnInit {
  protected readonly resource = inject(Resource);
  private readonly generalService = inject(GeneralService);
  private readonly facilityChange = inject(FacilityChange);
  private readonly unread = inject(UnreadMessages);
  private readonly openPayments = inject(OpenPayments);
  private readonly server = inject(Server);
  private readonly changes = inject(ChangeDetectorRef);
  @ViewChildren(TabStack) private readonly stacks!: QueryList<TabStack>;

  /** Without an address, Ionic's tabs are out of the tab key's reach. */
  @ViewChildren(IonTabButton, { read: ElementRef })
  protected set buttons(buttons: QueryList<ElementRef<HTMLElement>>) {
    for (const { nativeElement: button } of buttons)
      requestAnimationFrame(() => button.shadowRoot?.querySelector('a')?.setAttribute('tabindex', '0'));
  }

  protected readonly titleOf = titleOf;
  protected current?: Tab;
  /** A tab's pages are made when it is first chosen, and stay. */
  protected readonly opened: Tab[] = [];

  protected get tabs(): Tab[] {
    return shownTabs(this.resource.controls);
  }

  /** The keyboard leaves no room for the tabs. */
  protected isTyping = false;

  constructor() {
    const left = inject(DestroyRef);
    left.onDestroy(keyboard.watch((open) => (this.isTyping = open)));
    const counting = setInterval(() => void this.countMessages(), COUNT_MESSAGES_AGAIN);
    left.onDestroy(() => clearInterval(counting));
  }

  async ngOnInit(): Promise<void> {
    this.facilityChange.leaveOtherTabs = () => this.leaveOthers();
    await this.facilityChange.restore();
    void this.generalService.getUserCatalogs();
    void this.generalService.getFormMasters();
    void this.getUserCache();
    void this.openPayments.review();
    void this.openSocket();
    void this.countMessages();
    this.resource.defaultScreen = await store.getJson(`${this.resource.resourceId}_DEF_SCREEN`);
    this.open(startTab(this.resource));
  }

  protected async getUserCache(): Promise<void> {
    const reply = await this.server.ask(getUserCache, {}, { tell: 'log' });
    const { teams, phrases } = reply?.data ?? {};
    if (teams) this.resource.cacheTeamList = groupData(teams, (member) => member.teamId);
    if (phrases) this.resource.phrases = phrases;
  }

  protected async getTeamTasks(): Promise<void> {
    await loadTeamTasks(this.resource, () => this.server.ask(getTeamTasks, {}, { tell: 'log' }));
  }

  /** No event tells of messages: they are counted now and then. */
  protected async countMessages(): Promise<void> {
    if (!this.tabs.some(({ page }) => page === 'Message')) return;
    await this.unread.load(() => this.server.ask(getTeamMessages, {}, { tell: 'log' }));
  }

  /** A phone that slept has heard of nothing, nor that its user's session has ended. */
  protected wake(): void {
    if (document.hidden) return;
    void this.getTeamTasks();
    void this.countMessages();
  }

  private async openSocket(): Promise<void> {
    // The tasks show also where no line for their changes can be had.
    void this.getTeamTasks();
    try {
      await openTaskSocket(this.resource, () => this.getTeamTasks());
    } catch (failure) {
      log('No line for the tasks', failure);
    }
  }

  protected badge(tab: Tab): number {
    if (tab.page === 'Message') return this.resource.updateCount;
    return tab.page === 'Todo' ? this.resource.todoCount : 0;
  }

  protected async choose(tab: Tab): Promise<void> {
    if (tab === this.current) return void (await this.stackOf(tab)?.backToRoot());
    await this.stackOf(this.current)?.tell('ionViewWillLeave', 'ionViewDidLeave');
    // Nothing for a tab that opens for the first time: its new stack tells the first page by itself.
    const stack = this.stackOf(tab);
    this.open(tab);
    // The tab must be in sight before its page hears of it.
    this.changes.detectChanges();
    await stack?.tell('ionViewWillEnter', 'ionViewDidEnter');
  }

  /** The phone's back key leads back through the tab's pages, then to the first tab, then out of the app. */
  protected onBackKey(event: Event): void {
    (event as BackButtonEvent).detail.register(1, async (leave) => {
      if (await this.stackOf(this.current)?.back()) return;
      const first = this.tabs[0]!;
      if (this.current === first) leave();
      else await this.choose(first);
    });
  }

  private async leaveOthers(): Promise<boolean> {
    for (const stack of this.stacks ?? []) {
      if (stack !== this.stackOf(this.current) && !(await stack.backToRoot())) return false;
    }
    return true;
  }

  private open(tab: Tab): void {
    this.current = tab;
    if (!this.opened.includes(tab)) this.opened.push(tab);
  }

  private stackOf(tab?: Tab): TabStack | undefined {
    return this.stacks.find((stack) => stack.root === tab?.page);
  }
}
