import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { About as Whom } from '../core/screen/about';
import { About } from './about';

export interface YesNoQuestion {
  about?: Whom;
  title?: string;
  message?: string;
  no: { text: string; answer: string };
  yes: { text: string; answer: string };
}

/** A question for a popover, with a button to decline and one to accept; gives the answer of the tapped one. */
@Component({
  selector: 'app-yes-no',
  imports: [About, IonButton],
  template: `
    @if (question.about) {
      <div [appAbout]="question.about"></div>
    }
    @if (question.title) {
      <h2 class="name">{{ question.title }}</h2>
    }
    @if (question.message) {
      <p>{{ question.message }}</p>
    }
    <div class="buttons">
      <ion-button fill="clear" color="medium" (click)="answer.emit(question.no.answer)">
        {{ question.no.text }}
      </ion-button>
      <ion-button fill="clear" (click)="answer.emit(question.yes.answer)">{{ question.yes.text }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    h2,
    p {
      margin: var(--space-4) var(--space-4) 0;
      overflow-wrap: anywhere;
    }
    p {
      margin-block: var(--space-2) var(--space-4);
      line-height: 1.4;
    }
    .buttons {
      display: grid;
      grid-template-columns: 1fr 1fr;
      border-top: 1px solid var(--line);
    }
    ion-button {
      margin: 0;
    }
    ion-button:first-child {
      border-inline-end: 1px solid var(--line);
    }
  `,
})
export class YesNo {
  @Input({ required: true }) question!: YesNoQuestion;
  @Output() readonly answer = new EventEmitter<string>();
}
