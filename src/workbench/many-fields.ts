import { ChangeDetectionStrategy, Component } from '@angular/core';
import { readAmount } from '../core/texts/money';
import { FORM } from '../widgets/form';
import type { Option } from '../widgets/choice-bar';
import { PAGE } from '../widgets/page';

interface Row {
  number: number;
  name?: string;
  mobile?: string;
  policy?: string;
  paid?: string;
  born?: string;
  relation?: string;
  clinic?: string;
}

/** A form of a hundred fields of every kind, most of them in repeated rows. */
@Component({
  selector: 'page-many-fields',
  imports: [PAGE, FORM],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <app-page-header title="A hundred fields" />
    <ion-content>
      <form appForm #form="appForm" (send)="sent = sent + 1">
        <div class="sheet">
          <app-text-field kind="amount" label="Due" [value]="due" (valueChange)="setDue($event)" />
          <app-text-field label="Notes" [lines]="3" [(value)]="notes" />
        </div>
        @for (row of rows; track row) {
          <h2 class="heading">Person {{ row.number }}</h2>
          <div class="sheet">
            <app-text-field
              kind="name"
              [label]="'Name ' + row.number"
              [required]="!!row.paid"
              [(value)]="row.name"
            />
            <app-text-field
              kind="phone"
              [label]="'Mobile ' + row.number"
              [maxLength]="8"
              [(value)]="row.mobile"
            />
            <app-text-field kind="identifier" [label]="'Policy ' + row.number" [(value)]="row.policy" />
            <app-text-field
              kind="amount"
              [label]="'Paid ' + row.number"
              [rule]="notAboveDue"
              [(value)]="row.paid"
            />
            <app-date-field [label]="'Born ' + row.number" [(value)]="row.born" />
            <app-choice-field
              [label]="'Relation ' + row.number"
              [options]="relations"
              [(value)]="row.relation"
            />
            <app-picker-field
              [label]="'Clinic ' + row.number"
              placeholder="Choose"
              [value]="row.clinic"
              (pick)="row.clinic = 'Cardiology'"
            />
          </div>
        }
      </form>
    </ion-content>
    <ion-footer class="actions">
      <ion-button expand="block" (click)="form.submit()">Save</ion-button>
      <ion-button expand="block" fill="clear" (click)="rows.unshift({ number: rows.length + 1 })"
        >Add a person</ion-button
      >
      <output aria-label="Saved">{{ sent }}</output>
    </ion-footer>
  `,
})
export class ManyFields {
  due = '100.00';
  notes = '';
  sent = 0;
  readonly rows: Row[] = Array.from({ length: 14 }, (_, index) => ({ number: 14 - index }));
  readonly relations: Option[] = [
    { value: 'P', text: 'Parent' },
    { value: 'C', text: 'Child' },
  ];

  /** Nobody owes more than a hundred. */
  setDue(typed: string): void {
    this.due = (readAmount(typed) ?? 0) > 100_00 ? '100.00' : typed;
  }

  readonly notAboveDue = (paid: string) =>
    (readAmount(paid) ?? 0) > (readAmount(this.due) ?? 0) ? 'something_went_wrong_resErr' : undefined;
}
