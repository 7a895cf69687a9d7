import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnChanges,
  type SimpleChanges,
} from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { checkmark, createOutline } from 'ionicons/icons';
import { TranslatePipe } from '../core/texts/translate.pipe';

addIcons({ checkmark, createOutline });

export type StepState = 'todo' | 'open' | 'done';

/**
 * The heading of one of a page's steps, which count themselves: still to do, open (the page shows its content
 * below), or done with what came of it in one line, and what the page puts inside. The edit control shows when the
 * page listens to it:
 * `<app-step-heading [title]="…" state="done" [summary]="clinicName" (edit)="changeClinic()" />`
 * With the class "kept", a done one stays in sight while the page scrolls.
 */
@Component({
  selector: 'app-step-heading',
  imports: [IonIcon, TranslatePipe],
  template: `
    <span class="mark" aria-hidden="true">
      @if (state === 'done') {
        <ion-icon name="checkmark" aria-hidden="true" />
      }
    </span>
    <div class="texts">
      <h2>{{ title }}</h2>
      @if (state === 'done' && summary) {
        <bdi>{{ summary }}</bdi>
      }
      @if (state === 'done') {
        <ng-content />
      }
    </div>
    @if (state === 'done' && edit.observed && !fixed) {
      <button
        type="button"
        [attr.aria-label]="('edit_step' | translate) + ': ' + title"
        (click)="edit.emit()"
      >
        <ion-icon name="create-outline" aria-hidden="true" />
      </button>
    }
  `,
  styleUrl: './step-heading.css',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[class]': 'state', '[attr.aria-current]': "state === 'open' ? 'step' : null" },
})
export class StepHeading implements OnChanges {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input({ required: true }) title!: string;
  @Input({ required: true }) state!: StepState;
  @Input() summary?: string;
  /** What came of it stands, although it could be changed at other times. */
  @Input() fixed = false;
  @Output() readonly edit = new EventEmitter<void>();

  /** What is to be done next comes to the top, below what is kept in sight, so that it has room. */
  ngOnChanges({ state }: SimpleChanges): void {
    if (!state) return;
    if (this.state === 'open') setTimeout(() => this.comeToTop());
    // What closes over the page must not lead back to a step that is over.
    else this.element.removeAttribute('tabindex');
  }

  private comeToTop(): void {
    const kept = this.element.closest('ion-content')?.querySelector<HTMLElement>('.kept.done');
    this.element.style.scrollMarginTop = `${kept?.offsetHeight ?? 0}px`;
    this.element.scrollIntoView();
  }
}
