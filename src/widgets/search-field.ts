import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { closeCircle, search } from 'ionicons/icons';
import { TranslatePipe } from '../core/texts/translate.pipe';

addIcons({ closeCircle, search });

/** Narrows a list as the user types: `<app-search-field [typed]="typed" (typedChange)="search($event)" />`. */
@Component({
  selector: 'app-search-field',
  imports: [IonIcon, TranslatePipe],
  template: `
    <ion-icon name="search" aria-hidden="true" />
    <input
      #field
      type="search"
      autocomplete="off"
      enterkeyhint="search"
      [value]="typed"
      [placeholder]="'search_list' | translate"
      [attr.aria-label]="'search_list' | translate"
      (input)="typedChange.emit(field.value)"
      (keydown.enter)="field.blur()"
    />
    @if (typed) {
      <button
        type="button"
        [attr.aria-label]="'clear_search_list' | translate"
        (click)="typedChange.emit('')"
      >
        <ion-icon name="close-circle" aria-hidden="true" />
      </button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './search-field.css',
})
export class SearchField {
  @Input({ required: true }) typed!: string;
  @Output() readonly typedChange = new EventEmitter<string>();
}
