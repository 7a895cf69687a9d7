import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import { ChoiceList } from '../../../widgets/choice-list';
import { YesNo } from '../../../widgets/yes-no';
import { MODES, type ModeName, type Picker, type PickParams } from './modes';

/** Lets the user choose one of the rows that a page passes, or answer its question; closes with the choice. */
@Component({
  selector: 'page-pickAppointment',
  imports: [ChoiceList, YesNo],
  template: `
    @if (picker.groups; as groups) {
      <app-choice-list
        [title]="picker.title"
        [way]="picker.way!"
        [groups]="groups"
        [greyed]="picker.greyed"
        [marked]="picker.marked"
        (choose)="close($event)"
      />
    }
    @if (picker.question; as question) {
      <app-yes-no [question]="question" (answer)="close($event)" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: ':host { min-height: 0; }',
})
export class PickAppointment implements OnInit, PickParams<object>, Partial<Record<ModeName, boolean>> {
  private readonly resource = inject(Resource);

  readonly close = closer<unknown>();

  listData?: object[];
  title?: string;
  dtm?: PickParams<never>['dtm'];
  patientForPrint?: PickParams<never>['patientForPrint'];
  about?: PickParams<never>['about'];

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
  isForceBook?: boolean;
  isVstPrint?: boolean;
  isPatientPrint?: boolean;

  protected picker: Picker = {};

  ngOnInit(): void {
    const mode = (Object.keys(MODES) as ModeName[]).find((name) => this[name]);
    if (mode) this.picker = MODES[mode](this as PickParams<never>, this.resource);
  }
}
