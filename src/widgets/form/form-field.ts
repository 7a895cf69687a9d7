import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  booleanAttribute,
  inject,
  type DoCheck,
  type OnDestroy,
} from '@angular/core';
import { Resource } from '../../core/state/resource';
import type { LabelKey } from '../../core/texts/labels';
import { Form } from './form';

let count = 0;

/** A field as its form and its frame see it. */
export interface AnyField {
  readonly id: string;
  readonly element: HTMLElement;
  readonly label: string;
  readonly required: boolean;
  readonly disabled: boolean;
  readonly problem?: string;
  readonly error?: string;
  touched: boolean;
}

/** What all fields share: label, value, whether it is needed, and what is wrong with it. */
@Directive()
export abstract class FormField<Value = string> implements AnyField, DoCheck, OnDestroy {
  @Input({ required: true }) label!: string;
  @Output() readonly valueChange = new EventEmitter<Value>();
  @Input({ transform: booleanAttribute }) required = false;
  /** What is read when a needed value is missing; a general text without it. */
  @Input() missing?: string;
  /**
   * Says what is wrong with a value that is there: a label, or a finished text where a number or name stands in it.
   * It may look at other fields, too: it is asked at every turn.
   */
  @Input() rule?: (value: Value) => LabelKey | { text: string } | undefined;
  @Input({ transform: booleanAttribute }) disabled = false;

  readonly id = `field-${++count}`;
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly resource = inject(Resource);
  protected readonly form = inject(Form, { optional: true });
  /** The user has left the field or wanted to go on: what is wrong may be shown. */
  touched = false;
  private given?: Value | null;
  private entered?: Value | null;

  constructor() {
    this.form?.fields.add(this);
  }

  /** What was entered, until the page has seen it; then what the page holds, which may be something else. */
  @Input({ required: true })
  get value(): Value | null | undefined {
    return this.entered;
  }
  set value(value: Value | null | undefined) {
    this.given = this.entered = value;
  }

  ngDoCheck(): void {
    this.entered = this.given;
  }

  ngOnDestroy(): void {
    this.form?.fields.delete(this);
  }

  /** The user leaves the field. What is wrong shows once their mouse is up: what they press must not move away. */
  protected leave(): void {
    const touch = () => (this.touched = true);
    if (document.querySelector(':active')) document.addEventListener('mouseup', touch, { once: true });
    else touch();
  }

  protected get isEmpty(): boolean {
    return this.value == null || this.value === '';
  }

  /** What was written runs its own way, as it will where it is read; an empty field follows the page. */
  protected get direction(): 'auto' | null {
    return this.isEmpty ? null : 'auto';
  }

  /** What is wrong now, whether it is shown or not. */
  get problem(): string | undefined {
    if (this.disabled) return undefined;
    if (this.isEmpty)
      return this.required ? this.missing || this.resource.label('field_is_missing_form') : undefined;
    const wrong = this.rule?.(this.value as Value);
    return typeof wrong === 'object' ? wrong.text : wrong && this.resource.label(wrong);
  }

  get error(): string | undefined {
    return this.touched ? this.problem : undefined;
  }

  protected take(value: Value): void {
    if (value === this.value) return;
    this.entered = value;
    this.valueChange.emit(value);
  }
}
