import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { earlierResults } from '../../../core/forms/answers';
import type { EarlierResult, Section } from '../../../core/forms/form-record';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { EarlierResults } from '../earlier-results';
import { Mark } from '../../../flows/forms/mark';

/** As many as fit beside each other. */
const SHOWN = 4;

/** The patient's last results of a measurement or order, each with its mark. */
@Component({
  selector: 'app-results',
  imports: [IonButton, IonSpinner, Mark, TranslatePipe],
  template: `
    @switch (lookUp.stateOf(section)) {
      @case ('busy') {
        <ion-spinner [attr.aria-label]="'show_loading_msg' | translate" />
      }
      @case ('failed') {
        <p class="line">
          {{ 'could_not_load_list' | translate }}
          <ion-button fill="clear" size="small" (click)="lookUp.load(section)">
            {{ 'try_again_list' | translate }}
          </ion-button>
        </p>
      }
      @case ('ready') {
        <div class="line">
          @if (results.length) {
            <span class="soft">{{ heading }}</span>
          } @else {
            {{ 'No_Results_Found_cform' | translate }}
          }
          @for (result of results.slice(0, most); track $index) {
            <span>{{ result.resultNum }} <app-mark [mark]="result.normalcyInd" /></span>
          }
          @if (results.length > most + 1) {
            <span>…</span>
          }
        </div>
      }
      @default {
        <p class="line">{{ 'no_look_up_cform' | translate }}</p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: 2.5rem;
      padding: 2px var(--space-4) 8px;
    }
    .line {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-1) var(--space-4);
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Results {
  @Input({ required: true }) section!: Section;
  protected readonly lookUp = inject(EarlierResults);
  protected readonly most = SHOWN;

  protected get results(): EarlierResult[] {
    return earlierResults(this.section) ?? [];
  }

  protected get heading(): string | undefined {
    const { typeOfResult, selectedDomainCode, previousResultCareElement } = this.section.domainControls ?? {};
    return typeOfResult === 'D' ? selectedDomainCode : previousResultCareElement?.conceptName;
  }
}
