import { ChangeDetectionStrategy, Component, inject, type OnInit } from '@angular/core';
import type { PractitionerEntry } from '../../../core/records/day-visits';
import { closer } from '../../../core/screen/leaving';
import { Resource } from '../../../core/state/resource';
import { Chooser, type Choosing } from '../../../widgets/chooser';

/** The practitioners of a day, each with how much they have to do; closes with the one that was tapped. */
@Component({
  selector: 'page-select-dr',
  imports: [Chooser],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<app-chooser [choosing]="choosing" (picked)="close($event)" (closed)="close()" />',
})
export class SelectDr implements OnInit {
  static readonly isSheet = true;
  private readonly resource = inject(Resource);
  readonly close = closer<PractitionerEntry>();

  drList!: PractitionerEntry[];
  selectedDr?: PractitionerEntry;

  protected choosing!: Choosing<PractitionerEntry>;

  ngOnInit(): void {
    this.choosing = {
      title: this.resource.label('choose_practitioner_sC'),
      rows: this.drList,
      reads: ({ name: text, count }) => ({ text, end: count ? String(count) : undefined }),
      chosen: { id: this.selectedDr?.id },
    };
  }
}
