import { NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton, IonIcon, IonItem, IonLabel, IonList, IonRadio, IonRadioGroup } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronForward, informationCircleOutline } from 'ionicons/icons';
import { TranslatePipe } from '../core/pipes/translate.pipe';

addIcons({ chevronForward, informationCircleOutline });

/** A row: its lines of text, and what choosing it gives. */
export interface Choice {
  lines: string[];
  result?: unknown;
}

export interface ChoiceGroup {
  /** Whom or what the rows belong to. */
  head?: string[];
  notice?: string;
  choices: Choice[];
}

/** "tap" takes a row at once, "confirm" after a look at the marked one, "read" only shows the rows. */
export type ChoiceWay = 'tap' | 'confirm' | 'read';

/** A list for a popover, of which one row can be chosen; gives that row's result. */
@Component({
  selector: 'app-choice-list',
  imports: [
    IonButton,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonRadio,
    IonRadioGroup,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  templateUrl: './choice-list.html',
  styleUrl: './choice-list.css',
})
export class ChoiceList {
  @Input() title?: string;
  @Input({ required: true }) groups: ChoiceGroup[] = [];
  @Input({ required: true }) way!: ChoiceWay;
  /** The marked row of a list to confirm. */
  @Input() marked?: Choice;
  @Output() readonly choose = new EventEmitter<unknown>();

  confirmedNothing = false;

  confirm(): void {
    this.confirmedNothing = !this.marked;
    if (this.marked) this.choose.emit(this.marked.result);
  }
}
