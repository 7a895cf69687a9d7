import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonNav } from '@ionic/angular';
import { addIcons } from 'ionicons';
import {
  calendarOutline,
  cameraOutline,
  documentTextOutline,
  personAddOutline,
  printOutline,
  walkOutline,
} from 'ionicons/icons';
import { Opener } from '../../../app/pages';
import { withAge } from '../../../core/records/patient';
import { beforeLeaving, showFirst } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import type { NextStep, Step } from '../../../core/state/types';
import { HandOff, type Handing } from '../../../flows/hand-off';
import { handOffOf, type FreeSlot, type VisitKind } from '../../../flows/next-step';
import { htmlPrinter } from '../../../flows/print';
import type { Registered } from '../../../flows/registered';
import { Outcome } from '../../../widgets/outcome';
import { PAGE } from '../../../widgets/page';
import { PatientCard } from '../../../widgets/patient-card';

addIcons({
  calendarOutline,
  cameraOutline,
  documentTextOutline,
  personAddOutline,
  printOutline,
  walkOutline,
});

/** A patient who was just registered, and everything that may come next for them. */
@Component({
  selector: 'page-register-result',
  imports: [Outcome, PAGE, PatientCard],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './register-result.html',
})
export class RegisterResult {
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly handOff = inject(HandOff);
  private readonly nav = inject(IonNav);
  private readonly printPaper = htmlPrinter();

  patientData!: Registered;
  /** What the patient was registered for. */
  next?: NextStep | null;
  /** The free slot that they are to get. */
  slotData?: FreeSlot;

  constructor() {
    // The form below is done with.
    beforeLeaving(async (way) => {
      if (way === 'away') return true;
      await showFirst(this.nav);
      return false;
    });
  }

  protected get title(): string {
    return this.resource.titleOf('QMMPREGPAT');
  }

  /** What waits for this patient; a free slot waits for their visit. */
  protected get waiting(): Step | undefined {
    if (!this.patientData.patientId) return undefined;
    return this.next?.step ?? (this.slotData && 'VIS');
  }

  /** The main action says where it leads. */
  protected get waitingTitle(): string | undefined {
    return this.waiting && this.handOff.titleOf(this.waiting);
  }

  /** The names of the visits that the user may register. */
  protected get allowWalkinVisit(): string | undefined {
    return this.patientData.patientId ? this.resource.getTitle('QMOPVSTREG') : undefined;
  }

  protected get allowConsultVisit(): string | undefined {
    return this.patientData.patientId ? this.resource.getTitle('QMOPVSTREGBYAPT') : undefined;
  }

  protected async nextStep(): Promise<void> {
    const { next, slotData: slot } = this;
    const { patientId } = this.patientData;
    // The booking loads the new patient, and goes on with what was chosen before.
    if (next?.step === 'BAPT') return this.handOff.over(this.nav, 'BAPT', { ...next.scope, patientId });
    const patient = withAge({ ...this.patientData, printFormat: undefined, policies: undefined });
    await this.handOn(handOffOf(patient, { next: next ?? undefined, slot }));
  }

  protected async createVisit(visit: VisitKind): Promise<void> {
    await this.handOn(handOffOf(this.patientData, { visit }));
  }

  private async handOn({ step, content }: Handing): Promise<void> {
    const { policies } = this.patientData;
    await this.handOff.over(this.nav, step, step === 'VIS' ? { ...content, policies } : content);
  }

  protected async print(): Promise<void> {
    await this.printPaper(this.patientData.printFormat, String(this.patientData.patientId));
  }

  protected async openPatientAttachment(action: 'PHOTO' | 'DOC'): Promise<void> {
    await this.opener.modal('PatientAttachment', { action, patientData: this.patientData });
  }

  protected async openRegister(): Promise<void> {
    await this.handOff.over(this.nav, 'REG');
  }
}
