import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { DirectServices } from '../../../flows/direct-services/direct-services';
import { HandOff } from '../../../flows/hand-off';
import { VisitStep, type PatientVisit } from '../../../flows/visit-step';
import { PAGE } from '../../../widgets/page';
import { StepHeading } from '../../../widgets/step-heading';

/** Cancels services that were charged to a visit without an order, and leads on to its bill. */
@Component({
  selector: 'page-directServiceCancel',
  imports: [DirectServices, PAGE, StepHeading, VisitStep],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './direct-service-cancel.html',
})
export class DirectServiceCancel implements OnInit {
  private readonly resource = inject(Resource);
  private readonly nav = inject(IonNav);
  private readonly handOff = inject(HandOff);

  /** Whose services they are, when another page knows already; or the visit itself. */
  patientId?: Key;
  cancel?: PatientVisit;

  protected chosen?: PatientVisit;

  ngOnInit(): void {
    this.chosen = this.cancel;
  }

  protected get title(): string {
    return this.resource.titleOf('CANCELDIRCHR');
  }

  protected async bill(chosen: PatientVisit): Promise<void> {
    await this.handOff.over(this.nav, 'BIL', {
      unbilled: { ...chosen, service: '', isCancelDirService: true },
    });
  }
}
