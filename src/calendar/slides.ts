import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  ViewChild,
  type AfterViewInit,
  type OnDestroy,
} from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronBack, chevronForward } from 'ionicons/icons';
import { TranslatePipe } from '../core/texts/translate.pipe';

addIcons({ chevronBack, chevronForward });

/**
 * Three slides, of which the user sees the middle one. When another has come to rest there, `slid` tells the direction,
 * and the host fills all three anew around it: `<calendar-slides (slid)="…"><ng-template let-at>…</ng-template>`
 */
@Component({
  selector: 'calendar-slides',
  imports: [IonIcon, NgTemplateOutlet, TranslatePipe],
  template: `
    @if (title) {
      <header>
        <button type="button" [attr.aria-label]="'earlier_calendar' | translate" (click)="slideView(-1)">
          <ion-icon name="chevron-back" aria-hidden="true" />
        </button>
        <h2 aria-live="polite">
          <bdi>{{ title }}</bdi>
        </h2>
        <button type="button" [attr.aria-label]="'later_calendar' | translate" (click)="slideView(1)">
          <ion-icon name="chevron-forward" aria-hidden="true" />
        </button>
      </header>
    }
    <div
      #track
      class="track"
      [class.locked]="lockSwipes"
      [style.gap.px]="spaceBetween"
      [hidden]="hidden"
      (pointerdown)="heading = 0"
      (scrollend)="settle()"
    >
      @for (at of [0, 1, 2]; track at) {
        <div class="slide" [hidden]="lockSwipeToPrev && !at" [attr.inert]="at === 1 ? null : ''">
          <ng-container [ngTemplateOutlet]="slide" [ngTemplateOutletContext]="{ $implicit: at }" />
        </div>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
    h2 {
      margin: 0;
      font-size: var(--text-l);
      font-weight: 650;
    }
    button {
      display: grid;
      place-items: center;
      width: var(--tap);
      height: var(--tap);
      background: none;
      color: var(--accent);
      font-size: 24px;
    }
    .track:not([hidden]) {
      display: flex;
      min-height: 0;
      overflow: auto hidden;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
      overscroll-behavior-x: contain;
    }
    .locked {
      overflow-x: hidden !important;
    }
    .slide:not([hidden]) {
      display: flex;
      flex: none;
      flex-direction: column;
      width: 100%;
      scroll-snap-align: start;
      scroll-snap-stop: always;
    }
    @media (prefers-reduced-motion: no-preference) {
      .track {
        scroll-behavior: smooth;
      }
    }
  `,
})
export class Slides implements AfterViewInit, OnDestroy {
  /** Stands between the arrows; without one, there are none. */
  @Input() title?: string;
  @Input() lockSwipeToPrev = false;
  @Input() lockSwipes = false;
  @Input() spaceBetween = 0;
  @Input() hidden = false;
  @Output() readonly slid = new EventEmitter<number>();

  @ContentChild(TemplateRef) protected readonly slide!: TemplateRef<unknown>;
  @ViewChild('track') private readonly track!: ElementRef<HTMLElement>;
  /** Where an arrow is taking the slides, until a finger does. */
  protected heading = 0;
  /** The middle one stands in sight as soon as there is room for it, and after the phone was turned. */
  private readonly resized = new ResizeObserver(() => this.scroll(0, 'instant'));

  ngAfterViewInit(): void {
    const track = this.track.nativeElement;
    this.resized.observe(track);
    if ('onscrollend' in window) return;
    // Older web views don't tell that the slides have come to rest.
    let timer: ReturnType<typeof setTimeout>;
    track.addEventListener('scroll', () => {
      clearTimeout(timer);
      timer = setTimeout(() => this.settle(), 150);
    });
  }

  ngOnDestroy(): void {
    this.resized.disconnect();
  }

  slideView(direction: number): void {
    const track = this.track.nativeElement;
    // A quick second tap finds the slides on their way: each tap counts, and a broken-off slide would jump.
    const isOnWay = !!this.heading;
    if (isOnWay) this.arrive(this.heading);
    if (isOnWay || !track.clientWidth || (direction < 0 && this.lockSwipeToPrev))
      return this.arrive(direction);
    this.heading = direction;
    this.scroll(direction, 'auto');
  }

  protected settle(): void {
    const { scrollLeft } = this.track.nativeElement;
    const from = Math.abs(scrollLeft) / this.distance - this.middle;
    const direction = Math.round(from);
    // The end of a way that was broken off: the slides are on another one already.
    if (!direction || Math.abs(from - direction) > 0.05) return;
    this.arrive(direction);
  }

  private arrive(direction: number): void {
    this.heading = 0;
    this.slid.emit(direction);
    this.scroll(0, 'instant');
  }

  private scroll(direction: number, behavior: ScrollBehavior): void {
    const track = this.track.nativeElement;
    const way = getComputedStyle(track).direction === 'rtl' ? -1 : 1;
    track.scrollTo({ left: way * (this.middle + direction) * this.distance, behavior });
  }

  private get distance(): number {
    return this.track.nativeElement.clientWidth + this.spaceBetween;
  }

  private get middle(): number {
    return this.lockSwipeToPrev ? 0 : 1;
  }
}
