import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  type OnChanges,
} from '@angular/core';
import type { About as Whom } from '../core/screen/about';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { About } from './about';
import { ListState, type LoadState } from './list-state';
import { ModalHeader } from './modal-header';
import { SearchField } from './search-field';

/** How a row reads. */
export interface Reading {
  text: string;
  /** What tells it from others, in a smaller line below. */
  detail?: string;
  /** What the search finds it by besides, such as its code. */
  code?: string;
}

export interface Choosing<Row> {
  title: string;
  /** The rows, or what loads them; nothing when that failed. */
  rows: readonly Row[] | (() => Promise<readonly Row[] | undefined>);
  reads: (row: Row) => Reading;
  /** What is chosen now: the row, or what tells it from the others, such as `{ code: 'F' }`. */
  chosen?: Partial<Row>;
  /** Whom the choice is for. */
  about?: Whom;
  /** What was chosen on the way here. */
  soFar?: string;
  /** The text of a first row that takes the choice back, which gives `null`. */
  none?: string;
}

/** Lists of more rows can be searched. */
const SHORT = 12;
/** Rows that are drawn at first and at each scroll to the end, so that lists of thousands stay quick. */
const PORTION = 60;

interface Shown<Row> extends Reading {
  row: Row | null;
  isChosen: boolean;
}

/** The one list to choose from: as high as its rows, with a search when they are many. Gives the tapped row. */
@Component({
  selector: 'app-chooser',
  imports: [About, ListState, ModalHeader, SearchField, TranslatePipe],
  templateUrl: './chooser.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './chooser.css',
  host: { '[class.long]': 'isLong' },
})
export class Chooser<Row> implements OnChanges {
  @Input({ required: true }) choosing!: Choosing<Row>;
  @Output() readonly picked = new EventEmitter<Row | null>();
  @Output() readonly closed = new EventEmitter<void>();
  @ViewChild('scroller', { static: true }) private readonly scroller!: ElementRef<HTMLElement>;

  private all: Shown<Row>[] = [];
  protected found: Shown<Row>[] = [];
  protected limit = PORTION;
  protected state: LoadState = 'busy';
  protected typed = '';

  ngOnChanges(): void {
    void this.load();
  }

  protected get isLong(): boolean {
    return this.all.length > SHORT;
  }

  protected async load(): Promise<void> {
    const { choosing } = this;
    this.show([]);
    this.state = 'busy';
    const rows = choosing.rows instanceof Function ? await choosing.rows() : choosing.rows;
    if (choosing !== this.choosing) return;
    this.state = Array.isArray(rows) ? 'ready' : 'failed';
    if (rows?.length) this.show(rows);
  }

  protected search(typed: string): void {
    const sought = typed.trim() ? typed.toLowerCase() : '';
    this.typed = typed;
    this.found = this.all.filter(({ text, detail, code }) =>
      [text, detail, code].some((part) => part?.toLowerCase().includes(sought)),
    );
    this.limit = PORTION;
    this.scroller.nativeElement.scrollTop = 0;
  }

  /** Draws more rows before the user comes to the end of those that are there. */
  protected more(): void {
    const { scrollTop, clientHeight, scrollHeight } = this.scroller.nativeElement;
    if (scrollTop + 2 * clientHeight > scrollHeight) this.limit += PORTION;
  }

  private show(rows: readonly Row[]): void {
    const { reads, chosen, none } = this.choosing;
    this.all = rows.map((row) => ({ ...reads(row), row, isChosen: isSame(row, chosen) }));
    if (none && rows.length)
      this.all.unshift({ text: none, row: null, isChosen: !this.all.some(({ isChosen }) => isChosen) });
    this.search('');
  }
}

/** Whether a row has all that is known of the chosen one; servers send the same key as a number and as a text. */
function isSame<Row>(row: Row, chosen: Partial<Row> | undefined): boolean {
  if (row === chosen) return true;
  const known = Object.entries(chosen ?? {}).filter(
    ([, value]) => value != null && !(value instanceof Object),
  );
  return known.length > 0 && known.every(([key, value]) => String(row[key as keyof Row]) === String(value));
}
