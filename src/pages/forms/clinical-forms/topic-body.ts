import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { shownSections } from '../../../core/forms/conditions';
import type { FormEntry, Section, Topic, TopicOutcome } from '../../../core/forms/form-record';
import { balanceOf, bmiOf, isScored, scoreOf } from '../../../core/forms/measures';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { SectionBlock } from '../section/section-block';

/** The questions of an open topic, and what comes of their answers. */
@Component({
  selector: 'app-topic-body',
  imports: [SectionBlock, TranslatePipe],
  template: `
    @for (section of sections; track section) {
      <app-section-block [section]="section" [topic]="topic" [entry]="entry" />
    }
    @if (topic.ioChart) {
      <p role="status">
        {{ 'I_O_cform' | translate }} - <span class="ltr">{{ balance }}</span>
      </p>
    }
    @if (isScored(topic)) {
      <p role="status">{{ score.outcome || ('Outcome_fDis' | translate) }} - {{ score.scoreValue }}</p>
    }
    @if (topic.formulaApplicable === 'Y') {
      <p role="status">
        {{ 'BMI_cform' | translate }} - {{ bmi ?? ('enter_both_height_weight_fDis' | translate) }}
      </p>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      border-bottom: 1px solid var(--line);
    }
    p {
      margin: 0;
      padding: var(--space-3) var(--space-4);
      border-top: 1px solid var(--line);
      font-weight: 600;
      text-align: center;
      text-transform: uppercase;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TopicBody {
  @Input({ required: true }) entry!: FormEntry;
  @Input({ required: true }) topic!: Topic;

  protected readonly isScored = isScored;

  protected get sections(): Section[] {
    return shownSections(this.topic);
  }

  protected get score(): TopicOutcome {
    return scoreOf(this.topic);
  }

  protected get balance(): number {
    return balanceOf(this.entry.noteContent);
  }

  protected get bmi(): string | undefined {
    return bmiOf(this.topic);
  }
}
