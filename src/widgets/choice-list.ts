import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton, IonItem, IonRadio, IonRadioGroup } from '@ionic/angular';
import type { About as Whom } from '../core/screen/about';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { About } from './about';

/** A row: its lines of text, and what choosing it gives. */
export interface Choice {
  lines: string[];
  result?: unknown;
}

export interface ChoiceGroup {
  /** Whom the rows belong to, or what. */
  about?: Whom;
  head?: string;
  notice?: string;
  choices: Choice[];
  /** Stands where there are no rows. */
  empty?: string;
}

/** "tap" takes a row at once, "confirm" after a look at the marked one, "read" only shows the rows. */
export type ChoiceWay = 'tap' | 'confirm' | 'read';

/** A list for a popover, of which one row can be chosen; gives that row's result. */
@Component({
  selector: 'app-choice-list',
  imports: [About, IonButton, IonItem, IonRadio, IonRadioGroup, NgTemplateOutlet, TranslatePipe],
  templateUrl: './choice-list.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './choice-list.css',
})
export class ChoiceList {
  @Input() title?: string;
  @Input({ required: true }) groups: ChoiceGroup[] = [];
  @Input({ required: true }) way!: ChoiceWay;
  /** "Continue" stays grey until a row is marked; else a tap on it tells that one is missing. */
  @Input() greyed?: boolean;
  /** The marked row of a list to confirm. */
  @Input() marked?: Choice;
  @Output() readonly choose = new EventEmitter<unknown>();

  confirmedNothing = false;

  confirm(): void {
    this.confirmedNothing = !this.marked;
    if (this.marked) this.choose.emit(this.marked.result);
  }
}
