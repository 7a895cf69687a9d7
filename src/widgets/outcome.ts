import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  inject,
  type AfterViewInit,
} from '@angular/core';
import type { LabelKey } from '../core/texts/labels';
import { TranslatePipe } from '../core/texts/translate.pipe';

/** A fact without a value is left out. */
export type Fact = readonly [name: LabelKey, value: string | undefined];

/**
 * What was done just now, and the facts by which it is found again: `[['receipt_no_opBl', 'DP/345'], …]`. The main
 * one, such as the money that changed hands, is the largest; the page may put more below them.
 */
@Component({
  selector: 'app-outcome',
  imports: [TranslatePipe],
  template: `
    <!-- The keyboard scrolls from here. -->
    <p class="outcome" role="status" tabindex="0">{{ title }}</p>
    @if (main?.[1] || facts.length) {
      <dl>
        @for (fact of main ? [main, ...facts] : facts; track $index) {
          @if (fact[1]) {
            <div>
              <dt>{{ fact[0] | translate }}</dt>
              <dd [class.amount]="fact === main">
                <bdi>{{ fact[1] }}</bdi>
              </dd>
            </div>
          }
        }
      </dl>
    }
    <ng-content />
  `,
  styleUrl: './outcome.css',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { class: 'sheet' },
})
export class Outcome implements AfterViewInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input({ required: true }) title!: string;
  @Input() main?: Fact;
  @Input() facts: readonly Fact[] = [];

  /** The page may have been scrolled to what had to be filled in before. */
  ngAfterViewInit(): void {
    void this.element.closest('ion-content')?.scrollToTop?.();
  }
}
