import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnChanges,
  type OnInit,
} from '@angular/core';
import { IonNav } from '@ionic/angular';
import { Opener } from '../app/pages';
import type { PatientInfo } from '../core/records/patient';
import type { Key, Step } from '../core/state/types';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { patientFinder } from './find-patient';
import { PatientCard } from '../widgets/patient-card';
import { PatientKey, type KeyHints } from '../widgets/patient-key';
import { StepHeading } from '../widgets/step-heading';

/** The first step where money moves: finds the patient, and then keeps them in sight with what the page adds. */
@Component({
  selector: 'app-patient-step',
  imports: [PatientCard, PatientKey, StepHeading, TranslatePipe],
  template: `
    <app-step-heading
      class="kept"
      [title]="title"
      [state]="patient ? 'done' : 'open'"
      [fixed]="fixed"
      (edit)="another.emit()"
    >
      @if (patient && openRecord.observed) {
        <button type="button" class="plain" (click)="openRecord.emit()">
          <app-patient-card [patient]="patient" />
        </button>
      } @else if (patient) {
        <app-patient-card [patient]="patient" />
      }
      @if (patient) {
        <ng-content />
      }
    </app-step-heading>
    @if (!patient) {
      <app-patient-key
        [label]="'patient_identifier_srh' | translate"
        [hints]="hints"
        [(value)]="keyTxt"
        [unknown]="unknown"
        (find)="find()"
        (openSearch)="openSearch()"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class PatientStep implements OnChanges, OnInit {
  private readonly nav = inject(IonNav);
  private readonly opener = inject(Opener);
  private readonly findPatient = patientFinder();

  @Input({ required: true }) title!: string;
  @Input({ required: true }) patient?: PatientInfo;
  /** Somebody to find at once. */
  @Input() patientId?: Key;
  /** The step that a patient out of the full search is taken to. */
  @Input({ required: true }) next!: Step;
  /** What may be typed, where the page has texts of its own for it. */
  @Input() hints?: KeyHints;
  /** The patient stays as long as it is not known what became of their money. */
  @Input() fixed = false;
  @Output() readonly found = new EventEmitter<PatientInfo>();
  /** Another patient is wanted. */
  @Output() readonly another = new EventEmitter<void>();
  /** A tap on the patient; where a page listens, it is offered. */
  @Output() readonly openRecord = new EventEmitter<void>();

  protected keyTxt = '';
  /** The key that nobody has. */
  protected unknown?: string;

  /** The next one has another key. */
  ngOnChanges(): void {
    if (this.patient) this.keyTxt = '';
  }

  ngOnInit(): void {
    if (!this.patientId) return;
    this.keyTxt = String(this.patientId);
    void this.find();
  }

  protected async find(): Promise<void> {
    this.unknown = undefined;
    const patient = await this.findPatient(this.keyTxt, (key) => (this.unknown = key));
    if (patient) this.found.emit(patient);
  }

  /** The way back from the full search finds the page as it stands; a chosen patient gets a new one. */
  protected async openSearch(): Promise<void> {
    await this.opener.push(this.nav, 'Search', { next: { step: this.next } });
  }
}
