import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  inject,
} from '@angular/core';
import type { Resource } from '../core/state/resource';
import type { LabelKey } from '../core/texts/labels';

export interface Option<Value = string> {
  value: Value;
  text: string;
}

/**
 * Choices by their labels: `optionsOf(this.resource, { M: 'male_srh', F: 'female_srh' })`. The texts are read when they
 * are shown: the page may last longer than the language.
 */
export const optionsOf = <Value extends string>(
  resource: Pick<Resource, 'label'>,
  labels: Readonly<Record<Value, LabelKey>>,
): Option<Value>[] =>
  (Object.keys(labels) as Value[]).map((value) => ({
    value,
    get text() {
      return resource.label(labels[value]);
    },
  }));

/** One of a few choices that all are in sight: beside each other while there is room, else in lines. */
@Component({
  selector: 'app-choice-bar',
  template: `
    @for (option of options; track option.value) {
      <button
        type="button"
        role="radio"
        [attr.aria-checked]="option.value === value"
        [tabindex]="option === reached ? 0 : -1"
        [disabled]="disabled"
        (click)="valueChange.emit(option.value)"
      >
        <bdi>{{ option.text }}</bdi>
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1);
      padding: 3px;
      border-radius: var(--radius);
      background: var(--ground);
    }

    button {
      flex: 1 1 var(--share, 0);
      min-width: fit-content;
      min-height: 44px;
      padding: var(--space-1) var(--space-2);
      border-radius: 9px;
      background: var(--surface);
      color: var(--ink);
      font: inherit;
      font-weight: 600;
    }

    /* A short one, such as "%", is as wide as a finger needs. */
    button::before {
      content: '';
      display: block;
      width: 28px;
    }

    button[aria-checked='true'] {
      background: var(--accent);
      color: white;
    }

    button:disabled {
      opacity: 0.6;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { role: 'radiogroup', '(keydown)': 'step($event)' },
})
export class ChoiceBar<Value = string> {
  @Input({ required: true }) options!: readonly Option<Value>[];
  @Input() value?: Value | null;
  @Input() disabled = false;
  @Output() readonly valueChange = new EventEmitter<Value>();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The tab key leads to one of them, and arrow keys to the others. */
  protected get reached(): Option<Value> | undefined {
    return this.options.find(({ value }) => value === this.value) ?? this.options[0];
  }

  protected step(event: KeyboardEvent): void {
    const [forward, back] = document.dir === 'rtl' ? ['Left', 'Right'] : ['Right', 'Left'];
    const by = { ArrowDown: 1, ArrowUp: -1, [`Arrow${forward}`]: 1, [`Arrow${back}`]: -1 }[event.key];
    if (!by) return;
    event.preventDefault();
    const buttons = [...this.element.querySelectorAll('button')];
    const from = buttons.indexOf(event.target as HTMLButtonElement);
    const next = buttons.at((from + by) % buttons.length);
    next?.focus();
    next?.click();
  }
}
