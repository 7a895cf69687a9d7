import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  NgZone,
  ViewChild,
  inject,
  type AfterViewInit,
  type OnDestroy,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import SignaturePad from 'signature_pad';
import type { Section } from '../../../core/forms/form-record';
import { TranslatePipe } from '../../../core/texts/translate.pipe';
import { Drawing } from '../../../flows/forms/drawing';

/**
 * A pad to sign or draw on, once it was tapped: a finger that scrolls the form on would leave a line otherwise. A
 * stored drawing shows until it is cleared; then there is a new one to make.
 */
@Component({
  selector: 'app-drawing-pad',
  imports: [Drawing, IonButton, TranslatePipe],
  template: `
    @if (stored) {
      <app-drawing [path]="stored" />
    }
    <div class="pad" [hidden]="stored">
      <canvas #canvas role="img" [attr.aria-labelledby]="labelledBy"></canvas>
      @if (!isDrawing) {
        <button type="button" [attr.aria-label]="'draw_cform' | translate" (click)="isDrawing = true">
          {{ section.selectedDrawing ? '' : ('draw_cform' | translate) }}
        </button>
      }
    </div>
    <ion-button fill="clear" size="small" [disabled]="!stored && !section.selectedDrawing" (click)="clear()">
      {{ 'Clear_sig_pad_cform' | translate }}
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-2) var(--space-4) 0;
    }
    ion-button {
      margin-inline-start: calc(-1 * var(--space-3));
    }
    canvas,
    app-drawing {
      box-sizing: border-box;
      display: block;
      width: 100%;
      height: 180px;
      border: 1px dashed var(--line-strong);
      border-radius: 9px;
    }
    .pad {
      position: relative;
    }
    button {
      position: absolute;
      inset: 0;
      background: none;
      color: var(--ink-soft);
      font: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '(document:pointerdown)': 'leave($event.target)' },
})
export class DrawingPad implements AfterViewInit, OnDestroy {
  @Input({ required: true }) section!: Section;
  @Input() labelledBy?: string;
  @ViewChild('canvas') private readonly canvas!: ElementRef<HTMLCanvasElement>;
  private readonly zone = inject(NgZone);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected isDrawing = false;
  private readonly size = new ResizeObserver(() => void this.fit());
  private pad!: SignaturePad;

  protected get stored(): string {
    return (this.section.selected as string | undefined) ?? '';
  }

  ngAfterViewInit(): void {
    // Each move of the finger would otherwise have the whole page looked through.
    this.zone.runOutsideAngular(() => {
      const { nativeElement } = this.canvas;
      this.pad = new SignaturePad(nativeElement, { minWidth: 0.5, backgroundColor: 'white' });
      this.pad.addEventListener('endStroke', () => this.zone.run(() => this.keep()));
      this.size.observe(nativeElement);
    });
  }

  ngOnDestroy(): void {
    this.size.disconnect();
    this.pad.off();
  }

  protected leave(touched: EventTarget | null): void {
    if (!this.element.contains(touched as Node)) this.isDrawing = false;
  }

  protected clear(): void {
    delete this.section.selected;
    delete this.section.selectedDrawing;
    this.pad.clear();
  }

  private keep(): void {
    this.section.selectedDrawing = this.pad.toDataURL();
  }

  /** Makes the drawing as fine as the screen, and brings back what was drawn before the pad went out of sight. */
  private async fit(): Promise<void> {
    const { nativeElement: canvas } = this.canvas;
    const { clientWidth: width, clientHeight: height } = canvas;
    if (!width) return;
    const ratio = devicePixelRatio;
    canvas.width = width * ratio;
    canvas.height = height * ratio;
    canvas.getContext('2d')!.scale(ratio, ratio);
    this.pad.clear();
    const { selectedDrawing } = this.section;
    if (!selectedDrawing) return;
    // It was drawn on a pad of another width if the phone was turned since.
    const drawn = new Image();
    drawn.src = selectedDrawing;
    await drawn.decode();
    const scale = Math.min(width / drawn.width, height / drawn.height);
    await this.pad.fromDataURL(selectedDrawing, {
      ratio,
      width: drawn.width * scale,
      height: drawn.height * scale,
    });
  }
}
