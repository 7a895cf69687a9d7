import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type OnChanges,
  type SimpleChanges,
} from '@angular/core';
import { IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { close } from 'ionicons/icons';
import { mayLeave } from '../core/screen/leaving';
import { TranslatePipe } from '../core/texts/translate.pipe';

addIcons({ close });

/** The bar at the top of a page that opened over another: its title, the way back, and what the page puts below them. */
@Component({
  selector: 'app-modal-header',
  imports: [IonButton, IonButtons, IonHeader, IonIcon, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-title #heading role="heading" aria-level="1" tabindex="-1"
          ><bdi>{{ title }}</bdi>
          @if (soFar) {
            <bdi class="soft">{{ soFar }}</bdi>
          }
        </ion-title>
        <ion-buttons slot="end">
          <ion-button (click)="leave()" [attr.aria-label]="'close_modal' | translate">
            <ion-icon slot="icon-only" name="close" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
      </ion-toolbar>
      <!-- Ionic notes each element that comes right into its header, and keeps it for good. -->
      <div><ng-content /></div>
    </ion-header>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
  styles: `
    :host {
      display: block;
      z-index: 10;
    }
    ion-title {
      padding-block: var(--space-2);
    }
    .soft {
      font-weight: 400;
    }
  `,
})
export class ModalHeader implements OnChanges {
  @Input({ required: true }) title!: string;
  /** What was chosen on the way here. */
  @Input() soFar?: string;
  /** The user leaves, and the page had nothing to ask before. */
  @Output() readonly closed = new EventEmitter<void>();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  @ViewChild('heading', { read: ElementRef }) private readonly heading!: ElementRef<HTMLElement>;

  /** Another list in the same place has its name read out, as if it had opened. */
  ngOnChanges({ title }: SimpleChanges): void {
    if (title?.firstChange === false) this.heading.nativeElement.focus();
  }

  protected async leave(): Promise<void> {
    if (await mayLeave(this.element.closest('.ion-page'), 'away')) this.closed.emit();
  }
}
