import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonButton, IonFooter } from '@ionic/angular';
import { Opener } from '../../../app/pages';
import type { PatientInfo } from '../../../core/records/patient';
import type { About } from '../../../core/screen/about';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Chooser } from '../../../widgets/chooser';
import { MODES, type ModeName, type Picker, type PickParams } from './modes';

/** Lets the user choose one of the rows that a page passes; closes with the choice. */
@Component({
  selector: 'page-pickAppointment',
  imports: [Chooser, IonButton, IonFooter, TranslatePipe],
  template: `
    <app-chooser
      [choosing]="picker"
      (picked)="close($event.result)"
      (recordOpened)="goDemographic($event)"
      (closed)="close()"
    >
      @if (isActive) {
        <ion-footer class="actions">
          <div class="buttons">
            <ion-button fill="outline" (click)="close('N')">{{
              'Do_not_Proceed_single_pApp' | translate
            }}</ion-button>
            <ion-button (click)="close('Y')">{{ 'Proceed_single_pApp' | translate }}</ion-button>
          </div>
        </ion-footer>
      }
    </app-chooser>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PickAppointment implements OnInit, PickParams<object>, Partial<Record<ModeName, boolean>> {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);

  readonly close = closer<unknown>();

  listData?: object[];
  title?: string;
  dtm?: PickParams<never>['dtm'];
  about?: PickParams<never>['about'];
  without?: string;

  // The mode: the page that opens this sets one of them.
  isSingle?: boolean;
  singleCross?: boolean;
  isReason?: boolean;
  isPickPatient?: boolean;
  isPickBill?: boolean;
  isVisit?: boolean;
  isBill?: boolean;
  isOrder?: boolean;
  isActive?: boolean;

  protected picker!: Picker;

  ngOnInit(): void {
    const mode = (Object.keys(MODES) as ModeName[]).find((name) => this[name]) ?? 'isSingle';
    this.picker = MODES[mode](this as PickParams<never>, this.resource);
  }

  protected async goDemographic(patient: About): Promise<void> {
    await this.opener.modal('PatientDetailsPage', { patient: patient as PatientInfo });
  }
}
