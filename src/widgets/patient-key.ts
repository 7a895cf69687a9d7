import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  type AfterViewInit,
} from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { search } from 'ionicons/icons';
import { makeReady } from '../core/screen/ready';
import type { LabelKey } from '../core/texts/labels';
import { plainDigits, withoutMarks } from '../core/texts/text-filters';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { Control } from './form/control';
import { FieldFrame } from './form/field-frame';
import { FormField } from './form/form-field';

addIcons({ search });

export type KeyHints = readonly [own: LabelKey, any: LabelKey];
const USUAL: KeyHints = ['place_patient_identifier_srh', 'place_patient_mobile_nationality_srh'];

/**
 * Finds a patient by what is on their card: `<app-patient-key [label]="…" [(value)]="key" (find)="find()" />`. The
 * way to the full search shows when the page listens to `(openSearch)`.
 */
@Component({
  selector: 'app-patient-key',
  imports: [Control, FieldFrame, IonIcon, IonSpinner, TranslatePipe],
  template: `
    <app-field-frame [field]="this">
      <form class="line" (submit)="submit($event)">
        <input
          #input
          type="text"
          [appControl]="this"
          [attr.dir]="direction"
          autocapitalize="characters"
          autocomplete="off"
          enterkeyhint="search"
          [value]="value ?? ''"
          [placeholder]="hint | translate"
          (input)="read(input)"
        />
        <button type="submit" [disabled]="busy" [attr.aria-label]="'search_srh' | translate">
          @if (busy) {
            <ion-spinner />
          } @else {
            <ion-icon name="search" aria-hidden="true" />
          }
        </button>
      </form>
    </app-field-frame>
    @if (unknown) {
      <p class="notice waiting" role="status">
        <span
          >{{ 'nobody_found_key' | translate }} <bdi>{{ unknown }}</bdi></span
        >
      </p>
    }
    @if (openSearch.observed) {
      <button type="button" class="list-row onward" (click)="openSearch.emit()">
        {{ 'full_search_key' | translate }}
      </button>
    }
  `,
  styleUrls: ['./form/input.css', './patient-key.css'],
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { class: 'sheet' },
})
export class PatientKey extends FormField implements AfterViewInit {
  /** What may be typed: where patients go by the hospital's own number alone, and elsewhere. */
  @Input() hints?: KeyHints;
  @Input() busy = false;
  /** What was searched for and nobody has. */
  @Input() unknown?: string;
  @Output() readonly find = new EventEmitter<void>();
  @Output() readonly openSearch = new EventEmitter<void>();
  @ViewChild('input') private readonly field!: ElementRef<HTMLInputElement>;

  /** The number of the next patient is typed at once, into the first of two. */
  ngAfterViewInit(): void {
    if (!document.activeElement?.closest('app-patient-key')) makeReady(this.field.nativeElement);
  }

  protected get hint(): LabelKey {
    return (this.hints ?? USUAL)[this.resource.customIdentifier ? 0 : 1];
  }

  protected read(input: HTMLInputElement): void {
    this.take(plainDigits(withoutMarks(input.value)).trim());
  }

  protected submit(event: Event): void {
    event.preventDefault();
    if (!this.isEmpty && !this.busy) this.find.emit();
  }
}
