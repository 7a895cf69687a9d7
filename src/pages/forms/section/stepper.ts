import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { addCircleOutline, removeCircleOutline } from 'ionicons/icons';
import { numberOf, textOf, valueOf } from '../../../core/forms/answers';
import type { Section } from '../../../core/forms/form-record';
import { limitsOf, stepOf, stepped } from '../../../core/forms/numbers';
import { TranslatePipe } from '../../../core/texts/translate.pipe';

addIcons({ addCircleOutline, removeCircleOutline });

/** A number between its limits: by steps, or with a finger along the line. The page puts the value below it. */
@Component({
  selector: 'app-stepper',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (meaning) {
      <p>
        <bdi>{{ meaning }}</bdi>
      </p>
    }
    <div class="line">
      <button
        type="button"
        [attr.aria-label]="'less_cform' | translate"
        [disabled]="isAt(-1)"
        (click)="step(-1)"
      >
        <ion-icon name="remove-circle-outline" aria-hidden="true" />
      </button>
      <input
        #line
        type="range"
        [attr.aria-labelledby]="labelledBy"
        [class.unset]="value === undefined"
        [min]="limits.least ?? 0"
        [max]="limits.most ?? 100"
        [step]="stepSize"
        [value]="value ?? limits.least ?? 0"
        (pointerdown)="press($event, line.valueAsNumber)"
        (input)="section.selected = line.valueAsNumber"
        (pointercancel)="take(before)"
      />
      <button
        type="button"
        [attr.aria-label]="'more_cform' | translate"
        [disabled]="isAt(1)"
        (click)="step(1)"
      >
        <ion-icon name="add-circle-outline" aria-hidden="true" />
      </button>
    </div>
    <div class="below">
      @if (showsLimits) {
        <span class="soft ltr" aria-hidden="true">{{ limits.least }}</span>
      }
      <ng-content />
      @if (showsLimits) {
        <span class="soft ltr" aria-hidden="true">{{ limits.most }}</span>
      }
    </div>
  `,
  styleUrl: './stepper.css',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Stepper {
  @Input({ required: true }) section!: Section;
  @Input() labelledBy?: string;
  /** Each number is the place of an answer, whose text is shown. */
  @Input() named = false;

  /** The answer when the finger came down: one that only scrolls the form on answers nothing. */
  protected before: Section['selected'];

  protected get value(): number | undefined {
    return numberOf(valueOf(this.section));
  }

  protected get limits() {
    return limitsOf(this.section);
  }

  protected get showsLimits(): boolean {
    return this.section.type !== 'slider';
  }

  protected get stepSize(): number {
    return stepOf(this.section);
  }

  protected get meaning(): string | undefined {
    const answer =
      this.named && this.value !== undefined && this.section.domainControls?.answer?.[this.value];
    return answer ? textOf(answer) : undefined;
  }

  protected isAt(way: 1 | -1): boolean {
    return stepped(this.section, way) === this.value;
  }

  protected step(way: 1 | -1): void {
    this.take(stepped(this.section, way));
  }

  /** Without an answer, a press where the knob stands gives one, too. One that is off the line stays. */
  protected press({ button }: PointerEvent, knob: number): void {
    this.before = this.section.selected;
    if (!button && this.value === undefined) this.take(knob);
  }

  protected take(value: Section['selected']): void {
    if (value === undefined) delete this.section.selected;
    else this.section.selected = value;
  }
}
