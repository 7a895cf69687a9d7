import { NgTemplateOutlet } from '@angular/common';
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
import { IonButton, IonFooter, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { informationCircleOutline } from 'ionicons/icons';
import type { About } from '../core/screen/about';
import { sameKey } from '../core/server/same-key';
import type { Key } from '../core/state/types';
import { rowsMatching } from '../core/texts/text-filters';
import { TranslatePipe } from '../core/texts/translate.pipe';
import { AboutCard } from './about';
import { ListState, type LoadState } from './list-state';
import { ModalHeader } from './modal-header';
import { SearchField } from './search-field';

addIcons({ informationCircleOutline });

/** How a row reads. */
export interface Reading {
  text: string;
  /** What tells it from others, in smaller lines below. */
  detail?: string;
  /** What stands at the end of the row, such as a number. */
  end?: string;
  /** What the search finds it by besides, such as its code. */
  code?: string;
  /** The name of a registered icon, or the address of a small picture. */
  icon?: string;
  picture?: string;
  /** Something that wants a second thought. */
  red?: boolean;
}

export interface Choosing<Row> {
  /** What is chosen. A list of things to do has none where it says whom it is about. */
  title: string;
  /** The rows, or what loads them; nothing when that failed. */
  rows: readonly Row[] | (() => Promise<readonly Row[] | undefined>);
  reads: (row: Row) => Reading;
  /** What is chosen now: the row, or what tells it from the others, such as `{ code: 'F' }`. */
  chosen?: Partial<Row>;
  /** Whom the choice is for. */
  about?: About;
  /** What was chosen on the way here. */
  soFar?: string;
  /** Stands above the rows. */
  notice?: string;
  /** The text of a first row that takes the choice back. */
  none?: string;
  /**
   * A tap only marks a row, and "Continue" takes it: where what follows can't be taken back. "marked" keeps that
   * button grey until then.
   */
  confirm?: true | 'marked';
}

/** A part of a list, with whom its rows belong to. */
export interface Part<Row> {
  rows: readonly Row[];
  about?: About;
  notice?: string;
  /** Stands where there are no rows. */
  empty?: string;
}

/** A list in parts. Where nothing can be chosen, it is only read. */
export interface ChoosingInParts<Row> extends Omit<Choosing<Row>, 'rows'> {
  parts: readonly Part<Row>[];
  isRead?: boolean;
}

/** Lists of more rows can be searched. */
const SHORT = 12;
/** Rows that are drawn at first and at each scroll to the end, so that lists of thousands stay quick. */
const PORTION = 40;

interface Line<Row> extends Reading {
  row: Row | null;
}

type Drawn<Row> = Omit<Part<Row>, 'rows'> & { lines: Line<Row>[] };

let count = 0;

/** The one list to choose from: as high as its rows, with a search when they are many. Gives the chosen row. */
@Component({
  selector: 'app-chooser',
  imports: [
    AboutCard,
    IonButton,
    IonFooter,
    IonIcon,
    ListState,
    ModalHeader,
    NgTemplateOutlet,
    SearchField,
    TranslatePipe,
  ],
  templateUrl: './chooser.html',
  changeDetection: ChangeDetectionStrategy.Eager,
  styleUrl: './chooser.css',
  host: { '[class.long]': 'isLong', '(scroll)': 'more($event)' },
})
export class Chooser<Row> implements OnChanges {
  @Input({ required: true }) choosing!: Choosing<Row> | ChoosingInParts<Row>;
  @Output() readonly picked = new EventEmitter<Row>();
  /** The choice that stood is taken back. */
  @Output() readonly takenBack = new EventEmitter<void>();
  /** The user leaves without a choice. */
  @Output() readonly closed = new EventEmitter<void>();
  /** The user wants to know more of whom a part is about. */
  @Output() readonly recordOpened = new EventEmitter<About>();
  @ViewChild('scroller', { static: true }) private readonly scroller!: ElementRef<HTMLElement>;

  protected readonly id = `choice-${++count}`;
  private all: Drawn<Row>[] = [];
  protected found: Drawn<Row>[] = [];
  protected limit = PORTION;
  protected state: LoadState = 'busy';
  protected typed = '';
  /** What is chosen now; in a list to confirm, what was tapped last. */
  protected marked?: Line<Row>;
  protected confirmedNothing = false;

  ngOnChanges(): void {
    void this.load();
  }

  protected get isLong(): boolean {
    return this.all.reduce((rows, { lines }) => rows + lines.length, 0) > SHORT;
  }

  protected get isRead(): boolean {
    return 'isRead' in this.choosing && !!this.choosing.isRead;
  }

  protected async load(): Promise<void> {
    const { choosing } = this;
    this.state = 'busy';
    this.show([]);
    const parts = 'parts' in choosing ? choosing.parts : await partOf(choosing.rows);
    if (choosing !== this.choosing) return;
    this.state = parts ? 'ready' : 'failed';
    this.show(parts ?? []);
  }

  protected search(typed: string): void {
    const textsOf = ({ text, detail, code }: Line<Row>) => [text, detail, code];
    this.typed = typed;
    // To scroll makes the browser measure the screen; a new list is at its top.
    if (this.found.length) this.scroller.nativeElement.scrollTop = 0;
    this.found = typed.trim()
      ? this.all
          .map((part) => ({ ...part, lines: rowsMatching(part.lines, textsOf, typed) }))
          .filter(({ lines }) => lines.length)
      : this.all;
    this.limit = PORTION;
  }

  /** Draws more rows before the user comes to the end of those that are there. */
  protected more({ target }: Event): void {
    const { scrollTop, clientHeight, scrollHeight } = target as HTMLElement;
    if (scrollTop + 2 * clientHeight > scrollHeight) this.limit += PORTION;
  }

  protected confirm(): void {
    this.confirmedNothing = !this.marked;
    if (this.marked) this.take(this.marked);
  }

  protected take({ row }: Line<Row>): void {
    if (row === null) this.takenBack.emit();
    else this.picked.emit(row);
  }

  private show(parts: readonly Part<Row>[]): void {
    const { reads, chosen, none } = this.choosing;
    this.all = parts
      .map(({ rows, ...part }) => ({ ...part, lines: rows.map((row) => ({ ...reads(row), row })) }))
      .filter(({ lines, ...part }) => lines.length || Object.keys(part).length);
    const lines = this.all.flatMap((part) => part.lines);
    this.marked = lines.find(({ row }) => isSame(row, chosen));
    if (none && lines.length) {
      const line = { text: none, row: null };
      this.all[0]!.lines.unshift(line);
      this.marked ??= line;
    }
    this.search('');
  }
}

async function partOf<Row>(rows: Choosing<Row>['rows']): Promise<Part<Row>[] | undefined> {
  const loaded = rows instanceof Function ? await rows() : rows;
  return Array.isArray(loaded) ? [{ rows: loaded }] : undefined;
}

/** Whether a row has all that is known of the chosen one. */
function isSame<Row>(row: Row, chosen: Partial<Row> | undefined): boolean {
  if (row === chosen) return true;
  const known = Object.entries(chosen ?? {}).filter(
    ([, value]) => value != null && !(value instanceof Object),
  );
  return (
    known.length > 0 && known.every(([key, value]) => sameKey(row[key as keyof Row] as Key, value as Key))
  );
}
