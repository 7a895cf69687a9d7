import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { callOutline, chatbubbles } from 'ionicons/icons';
import { PLACEHOLDER_PHOTO } from '../../../core/state/signed-in-user';
import type { TeamMember } from '../../../core/state/types';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { dialer } from '../../../platform/dialer';

addIcons({ callOutline, chatbubbles });

/** Somebody of a team, whom the user can call or write to. */
@Component({
  selector: 'app-member-row',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <button type="button" class="who" [disabled]="!mayChange" (click)="chosen.emit()">
      <img #photo [src]="member.imageUrl || noPhoto" alt="" (error)="photo.src = noPhoto" />
      <span>
        <bdi class="row-name">{{ member.practitionerName }}</bdi>
        @for (line of place; track line) {
          <bdi class="soft">{{ line }}</bdi>
        }
      </span>
    </button>
    <ion-button
      fill="clear"
      [disabled]="!member.mobile"
      [attr.aria-label]="('call_mTeam' | translate) + ' ' + member.practitionerName"
      (click)="makeCall()"
    >
      <ion-icon slot="icon-only" name="call-outline" aria-hidden="true" />
    </ion-button>
    <ion-button
      fill="clear"
      [attr.aria-label]="('write_mTeam' | translate) + ' ' + member.practitionerName"
      (click)="write.emit()"
    >
      <ion-icon slot="icon-only" name="chatbubbles" aria-hidden="true" />
    </ion-button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      width: 100%;
    }
    .who {
      flex: 1;
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-width: 0;
      min-height: 64px;
      padding: var(--space-2) 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
      overflow-wrap: anywhere;
    }
    .who span,
    bdi {
      display: block;
      min-width: 0;
    }
    img {
      flex: none;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberRow {
  @Input({ required: true }) member!: TeamMember;
  /** Where and when they last signed in. */
  @Input() place: readonly string[] = [];
  /** Whether a tap on the person leads on, to what they may do. */
  @Input() mayChange = false;
  @Output() readonly chosen = new EventEmitter<void>();
  @Output() readonly write = new EventEmitter<void>();
  protected readonly noPhoto = PLACEHOLDER_PHOTO;

  protected makeCall(): void {
    dialer.call(this.member.mobile!);
  }
}
