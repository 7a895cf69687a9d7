import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  inject,
  type OnChanges,
} from '@angular/core';
import { IonContent, IonInfiniteScroll, IonList, type InfiniteScrollCustomEvent } from '@ionic/angular';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { rowsMatching } from '../core/texts/text-filters';
import { ListState, type LoadState } from './list-state';
import { SearchField } from './search-field';

/** Rows that are drawn at first and at each scroll to the end, so that lists of thousands stay quick. */
const PORTION = 100;

/**
 * Loads rows, narrows them as the user types, and gives the one that is tapped. Stands in an `ion-content`;
 * the page says how a row looks: `<ng-template let-row>{{ row.name }}</ng-template>`.
 */
@Component({
  selector: 'app-searchable-list',
  imports: [IonInfiniteScroll, IonList, ListState, NgTemplateOutlet, SearchField, TranslatePipe],
  templateUrl: './searchable-list.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './searchable-list.css',
})
export class SearchableList<Row> implements OnChanges {
  /** Gives the rows, or nothing when they could not be loaded. Another function loads anew. */
  @Input({ required: true }) source!: () => Promise<readonly Row[] | undefined>;
  /** The fields that the search looks at; without any there is no search field. */
  @Input() finds: readonly (keyof Row)[] = [];
  @Output() readonly picked = new EventEmitter<Row>();
  @ContentChild(TemplateRef) protected look!: TemplateRef<{ $implicit: Row }>;

  private readonly content = inject(IonContent);
  private rows: readonly Row[] = [];
  protected shown: readonly Row[] = [];
  protected limit = PORTION;
  protected state: LoadState = 'busy';
  protected typed = '';

  ngOnChanges(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const { source } = this;
    this.state = 'busy';
    this.rows = [];
    this.search('');
    const rows = await source();
    if (source !== this.source) return;
    const arrived = Array.isArray(rows);
    this.state = arrived ? 'ready' : 'failed';
    this.rows = arrived ? rows : [];
    this.search(this.typed);
  }

  protected search(typed: string): void {
    this.typed = typed;
    this.shown = rowsMatching(this.rows, this.finds, typed);
    this.limit = PORTION;
    void this.content.scrollToTop();
  }

  protected more({ target }: InfiniteScrollCustomEvent): void {
    this.limit += PORTION;
    void target.complete();
  }
}
