import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import type { PatientInfo } from '../core/records/patient';
import type { Visit } from '../core/records/visit';
import type { Key, Step } from '../core/state/types';
import { showDate } from '../core/texts/dates';
import { oneLine } from '../core/texts/one-line';
import { visitFinder } from './find-visit';
import type { KeyHints } from '../widgets/patient-key';
import { PatientStep } from './patient-step';

/** A patient with one of their visits. */
export interface PatientVisit {
  patient: PatientInfo;
  encounter: Visit;
}

/** The first step where something is done to a visit: finds the patient with it, and then keeps both in sight. */
@Component({
  selector: 'app-visit-step',
  imports: [PatientStep],
  template: `
    <app-patient-step
      [next]="next"
      [title]="title"
      [patientId]="patientId"
      [hints]="hints"
      [patient]="chosen?.patient"
      [fixed]="fixed"
      (found)="findVisitOf($event)"
      (another)="another.emit()"
    >
      <div class="soft">{{ line }}</div>
    </app-patient-step>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: ':host { display: contents; }',
})
export class VisitStep {
  private readonly findVisit = visitFinder();

  @Input({ required: true }) title!: string;
  @Input({ required: true }) chosen?: PatientVisit;
  /** Somebody to find at once. */
  @Input() patientId?: Key;
  /** The step that a patient out of the full search is taken to. */
  @Input({ required: true }) next!: Step;
  @Input() hints?: KeyHints;
  /** Patient and visit stay as long as it is not known what became of them. */
  @Input() fixed = false;
  @Output() readonly found = new EventEmitter<PatientVisit>();
  /** Another patient is wanted. */
  @Output() readonly another = new EventEmitter<void>();

  protected async findVisitOf(patient: PatientInfo): Promise<void> {
    const encounter = await this.findVisit(patient);
    if (encounter) this.found.emit({ patient, encounter });
  }

  protected get line(): string {
    const { clinicName, practitionerName, visitDateTime } = this.chosen?.encounter ?? {};
    return oneLine([clinicName, practitionerName, showDate(visitDateTime, 'dateTime')]);
  }
}
