import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonItemOption, IonItemOptions, IonItemSliding } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { add, close } from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { Dialogs } from '../../../core/screen/dialogs';
import { sameKey } from '../../../core/server/same-key';
import { pageServer, type Saved } from '../../../core/server/server';
import type { ServerReply } from '../../../core/server/call';
import { Resource } from '../../../core/state/resource';
import type { Team, TeamControls, TeamMember } from '../../../core/state/types';
import { showDate } from '../../../core/texts/dates';
import type { LabelKey } from '../../../core/texts/labels';
import { chooser } from '../../../flows/choose';
import { PAGE } from '../../../widgets/page';
import { addToTeam, getLocations, removeFromTeam, type LastPlace } from '../team-calls';
import { candidatesFor, membersOf, replaceMembers } from '../teams';
import { MemberRow } from './member-row';

addIcons({ add, close });

/** Who is in a team; its heads add and remove members, and say what each may do. */
@Component({
  selector: 'page-manage-team',
  imports: [IonItemOption, IonItemOptions, IonItemSliding, MemberRow, PAGE],
  templateUrl: './manage-team.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './manage-team.css',
})
export class ManageTeam implements OnInit {
  private readonly resource = inject(Resource);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly opener = inject(Opener);
  private readonly choose = chooser();

  teamDetail!: Team;

  /** By person; nothing until the server has told them. */
  private locationTeam?: Map<string, LastPlace>;

  ngOnInit(): void {
    void this.getLocation();
  }

  protected get teamData(): TeamMember[] {
    return membersOf(this.resource, this.teamDetail.teamId);
  }

  /** The facility of the team, with the user's own settings there; of several, the last one counts. */
  private get place() {
    return this.resource.teamInfo
      .flatMap(({ facilityId, teams }) => teams.map((team) => ({ facilityId, team })))
      .filter(({ team }) => sameKey(team.teamId, this.teamDetail.teamId))
      .at(-1);
  }

  protected get teamHead(): boolean {
    return this.place?.team.teamUserSettings?.teamHead === 'Y';
  }

  private async getLocation(): Promise<void> {
    const personIds = this.teamData.map(({ personId }) => personId);
    const reply = await this.server.ask(getLocations, { personIds }, { tell: 'log' });
    if (reply) this.locationTeam = new Map(reply.data?.map((place) => [String(place.person_id), place]));
  }

  /** Where a member last signed in, and when. */
  protected placeOf({ personId }: TeamMember): string[] {
    if (!this.locationTeam) return [];
    const place = this.locationTeam.get(String(personId));
    if (!place) return [this.resource.label('Never_logged_in_mTeam')];
    return [place.facilityName, showDate(place.lastLogin, 'dateTime')].flatMap((line) => line || []);
  }

  protected isSelf({ personId }: TeamMember): boolean {
    return sameKey(personId, this.resource.personId);
  }

  /** Asks what somebody may do in the team, which also makes them a member. */
  protected async openControls(member: TeamMember): Promise<void> {
    const { controls, practitionerName } = member;
    const label = (key: LabelKey) => this.resource.label(key);
    const checked = await this.dialogs.ask<string[] | undefined>({
      title: label(controls ? 'Controls_caps_mT' : 'Controls_small_mT'),
      message: practitionerName,
      inputs: [
        { type: 'checkbox', label: label('team_head_mT'), value: 'TH', checked: controls?.teamHead === 'Y' },
        {
          type: 'checkbox',
          label: label('nurse_shift_mT'),
          value: 'NS',
          checked: controls?.assignPractForNurseShift === 'Y',
        },
      ],
      buttons: [
        { text: label('Alert_cancel_butt_mT'), value: undefined, cancel: true },
        { text: label('Alert_save_butt_mT'), value: (values) => Object.values(values) },
      ],
    });
    if (!checked) return;
    const flag = (value: string) => (checked.includes(value) ? 'Y' : 'N');
    await this.addMember(member, { teamHead: flag('TH'), assignPractForNurseShift: flag('NS') });
  }

  private async addMember({ personId }: TeamMember, controls: TeamControls): Promise<void> {
    const body = { ...this.team, personToAdd: personId, controls };
    const saved = await this.server.save(addToTeam, body, { busy: 'please_wait_mT' });
    await this.updateTeam(saved, 'added_success_mT');
  }

  protected async removeMember({ personId }: TeamMember): Promise<void> {
    const body = { ...this.team, personToRemove: personId };
    const saved = await this.server.save(removeFromTeam, body, { busy: 'please_wait_mT' });
    await this.updateTeam(saved, 'remove_success_mT');
  }

  private get team() {
    return { teamId: this.teamDetail.teamId, facilityId: this.place?.facilityId };
  }

  /** Takes the members as the server has them after a change. */
  private async updateTeam(saved: Saved<ServerReply<TeamMember[]>>, told: LabelKey): Promise<void> {
    if (saved.end !== 'done') return;
    void this.dialogs.toast(this.resource.label(told), 1000);
    const { data } = saved.reply;
    if (!data?.length) return;
    replaceMembers(this.resource, this.teamDetail.teamId, data);
    // Whoever heads the team no more can change nothing there from now on.
    const own = data.find((member) => this.isSelf(member));
    if (own?.controls && this.place) this.place.team.teamUserSettings = own.controls;
    await this.getLocation();
  }

  protected async addMemberModal(): Promise<void> {
    const person = await this.choose({
      title: this.resource.label('Add_new_member_mTeam'),
      rows: candidatesFor(this.resource, this.teamDetail.teamId),
      reads: ({ practitionerName: text }) => ({ text }),
    });
    if (person) await this.openControls(person);
  }

  /** Writes to the team, with the member tagged. */
  protected async msgUsr(member: TeamMember): Promise<void> {
    const taggedUsers = this.isSelf(member) ? [] : [{ id: member.personId, name: member.practitionerName }];
    await this.opener.modal('ChatBox', { selectedTeam: this.teamDetail, taggedUsers });
  }
}
