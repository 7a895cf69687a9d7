import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnDestroy,
} from '@angular/core';

/** Holds what is higher than its room, and opens at a position in pixels. */
@Component({
  selector: 'init-position-scroll',
  template: '<ng-content />',
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: ':host { display: block; min-height: 0; overflow: hidden auto; }',
  host: { '(scrollend)': 'tell()' },
})
export class initPositionScrollComponent implements OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input() initPosition = 0;
  /** Whether the user's scrolling is told. */
  @Input() emitEvent = false;
  @Output() readonly onScroll = new EventEmitter<number>();

  /** What has no room yet cannot be scrolled. */
  private readonly sized = new ResizeObserver(() => {
    if (!this.element.clientHeight) return;
    this.element.scrollTop = this.initPosition;
    this.sized.disconnect();
  });

  constructor() {
    this.sized.observe(this.element);
  }

  ngOnDestroy(): void {
    this.sized.disconnect();
  }

  protected tell(): void {
    if (this.emitEvent) this.onScroll.emit(this.element.scrollTop);
  }
}
