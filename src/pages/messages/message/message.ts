import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  ViewChild,
  afterNextRender,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonFab, IonFabButton, IonNav, type BackButtonEvent } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { arrowBack, create, logOutOutline, people, personOutline } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { getTeamMessages, markAsSeen, type TeamMessage } from '../../../core/records/team-messages';
import { isSeen } from '../../../core/screen/sight';
import { sameKey } from '../../../core/server/same-key';
import { pageServer, type AskOptions } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key, Team, TeamMember } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import { StoredFiles } from '../../../flows/files/stored-files';
import { SignOut } from '../../../flows/sign-out';
import { UnreadMessages } from '../../../flows/unread-messages';
import type { LoadState } from '../../../widgets/list-state';
import { PAGE } from '../../../widgets/page';
import { membersOf } from '../teams';
import { byDay } from './days';
import { MessageItem } from './message-item';

addIcons({ arrowBack, create, logOutOutline, people, personOutline });

/** The user's teams, and what the chosen one writes. */
@Component({
  selector: 'page-message',
  imports: [IonFab, IonFabButton, MessageItem, PAGE],
  providers: [StoredFiles],
  templateUrl: './message.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './message.css',
  host: { '(document:ionBackButton)': 'onBackKey($event)', '(document:visibilitychange)': 'showNewest()' },
})
export class Message {
  protected readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly unread = inject(UnreadMessages);
  private readonly files = inject(StoredFiles);
  private readonly opener = inject(Opener);
  private readonly nav = inject(IonNav);
  private readonly signOut = inject(SignOut);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** None while the list of teams shows. */
  protected selectedTeam?: Team;
  /** The messages of the chosen team by day. */
  protected tData: TeamMessage[][] = [];
  protected state: LoadState = 'busy';
  /** The newest message that the user has had before them. */
  private shown?: string;
  /** How often photos have arrived. */
  protected photos = 0;
  protected readonly showDate = showDate;
  @ViewChild('content', { read: ElementRef }) private readonly content!: ElementRef<HTMLIonContentElement>;

  constructor() {
    this.unread.arrived.pipe(takeUntilDestroyed()).subscribe((messages) => this.take(messages));
  }

  /** Each team once: it may work in several of the user's facilities. */
  protected get teams(): Team[] {
    const { teams } = this.resource;
    return teams.filter(({ teamId }, at) => teams.findIndex((team) => sameKey(team.teamId, teamId)) === at);
  }

  protected getTeamList(teamId: Key): TeamMember[] {
    return membersOf(this.resource, teamId);
  }

  protected headsOf(teamId: Key): TeamMember[] {
    return this.getTeamList(teamId).filter(({ teamHead }) => teamHead === 'Y');
  }

  protected unreadOf({ teamId }: Team): number {
    const { dataSource, teamChannelCount } = this.resource;
    return dataSource === 'S' ? (teamChannelCount[teamId] ?? 0) : 0;
  }

  /** Something may have been written while the user was elsewhere. */
  ionViewWillEnter(): void {
    void this.refresh({ tell: 'log' });
  }

  ionViewDidEnter(): void {
    this.showNewest();
  }

  protected async selectTeam(team: Team): Promise<void> {
    this.selectedTeam = team;
    this.tData = [];
    this.shown = undefined;
    await this.load();
  }

  protected async load(): Promise<void> {
    this.state = 'busy';
    await this.refresh();
  }

  private async refresh(options?: AskOptions): Promise<void> {
    const isLoaded = await this.unread.load(() => this.server.ask(getTeamMessages, {}, options));
    if (!isLoaded && this.state === 'busy') this.state = 'failed';
  }

  /** Brings the open thread up to date, also by what was loaded to count what is new. */
  private take(all: Record<string, TeamMessage[]>): void {
    if (!this.selectedTeam) return;
    const messages = all[this.selectedTeam.teamId] ?? [];
    this.state = 'ready';
    this.tData = byDay(messages);
    this.showNewest();
    void this.showPhotos(messages.flatMap(({ images = [] }) => images.map(({ thumbPath }) => thumbPath)));
  }

  /** Leads to the end of the thread when there is something new; only what the user has before them counts as read. */
  protected showNewest(): void {
    const newest = this.tData.at(-1)?.at(-1)?.key;
    if (!this.selectedTeam || !newest || document.hidden || !isSeen(this.element)) return;
    if (newest !== this.shown) this.showLast();
    this.shown = newest;
    if (this.state === 'ready') void this.unread.read(this.selectedTeam.teamId, this.tData.flat());
  }

  private async showPhotos(paths: string[]): Promise<void> {
    await this.files.load(paths);
    this.photos++;
  }

  /** Leads to the end of the thread as soon as it is drawn. */
  private showLast(): void {
    afterNextRender(() => void this.content.nativeElement.scrollToBottom(), { injector: this.injector });
  }

  protected back(): void {
    this.selectedTeam = undefined;
  }

  /** The phone's back key leads from a thread to the teams. */
  protected onBackKey(event: Event): void {
    if (!this.selectedTeam || !isSeen(this.element)) return;
    (event as BackButtonEvent).detail.register(2, () => this.back());
  }

  protected manageTeam(): void {
    void this.opener.push(this.nav, 'ManageTeam', { teamDetail: this.selectedTeam! });
  }

  protected async openChatBox(replyTo?: TeamMessage): Promise<void> {
    const selectedTeam = this.selectedTeam!;
    const sent = await this.opener.modal('ChatBox', { selectedTeam, replyTo });
    const messages = this.tData.flat();
    // A message that doesn't appear looks lost, and is written twice; one whose answer got lost may stand there already.
    if (sent && !messages.some(({ key }) => key === sent.key)) this.tData = byDay([...messages, sent]);
    this.showNewest();
    // Also when nothing came back: an answer may have got lost after the message arrived.
    await this.refresh({ tell: 'log' });
  }

  /** Tells the others that the user has seen a message that is meant for them. */
  protected async flagAsSeen({ key, ...message }: TeamMessage): Promise<void> {
    const { personId } = this.resource;
    const users = message.users?.map((user) =>
      sameKey(user.id, personId) ? { ...user, thumb: true } : user,
    );
    const fbChannel = this.selectedTeam!.teamId;
    const body = { key, fbChannel, message: { ...message, users } };
    const { end } = await this.server.save(markAsSeen, body, { busy: false });
    if (end !== 'running') await this.refresh({ tell: 'log' });
  }

  protected logout(): void {
    void this.signOut.run();
  }
}
