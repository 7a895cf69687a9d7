import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type OnInit,
} from '@angular/core';
import { IonContent, IonInfiniteScroll, type InfiniteScrollCustomEvent } from '@ionic/angular';
import { Catalogue } from '../../../core/catalogue/catalogue';
import { conceptsIn, getConceptControls } from '../../../core/catalogue/catalogue-calls';
import type { OrderConcept, OrderDirective } from '../../../core/records/order';
import { placeOrders } from '../../../core/records/order-calls';
import { Dialogs } from '../../../core/screen/dialogs';
import { beforeLeaving, discarder, wayBack } from '../../../core/screen/leaving';
import { sameKey } from '../../../core/server/same-key';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import { localName } from '../../../core/texts/labels';
import { rowsMatching } from '../../../core/texts/text-filters';
import { deed } from '../../../flows/deed';
import { log } from '../../../platform/log';
import { AboutCard } from '../../../widgets/about';
import type { LoadState } from '../../../widgets/list-state';
import { PAGE } from '../../../widgets/page';
import { SearchField } from '../../../widgets/search-field';
import { iconOf } from '../../../widgets/directive-icons';
import { isHeld, notOrdered, orderedOf, replacedBy, type CartDirective } from '../cart';
import { textAbout } from '../texts';
import { CatalogueSearch } from './catalogue-search';
import { orderChecker, type OrderPlace } from './picking';

/** A row of the catalogue as it is shown and found. */
interface Entry<Row> {
  record: Row;
  name: string;
  /** Its name in the catalogue, which may be in another language. */
  label?: string;
}

/** Rows that are drawn at first and at each scroll to the end, so that lists of thousands stay quick. */
const PORTION = 20;

/** The user's catalogue: its directives, and what can be ordered from each. */
@Component({
  selector: 'app-order-picker',
  imports: [AboutCard, IonInfiniteScroll, NgTemplateOutlet, PAGE, SearchField],
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './order-picker.html',
  styleUrl: './picker.css',
})
export class OrderPicker implements OnInit {
  private readonly resource = inject(Resource);
  private readonly catalogue = inject(Catalogue);
  private readonly server = pageServer();
  private readonly dialogs = inject(Dialogs);
  private readonly mayOrder = orderChecker();
  private readonly mayDiscard = discarder(() => this.place?.patientInfo);
  protected readonly back = wayBack();
  protected readonly placing = deed(placeOrders, () => undefined);
  protected readonly search = new CatalogueSearch();
  protected readonly iconOf = iconOf;
  @ViewChild(IonContent) private readonly content!: IonContent;

  /** The directive to open at once. */
  @Input() first?: string;
  @Input() place?: OrderPlace;
  /** What is to be ordered already. */
  @Input() cart: readonly CartDirective[] = [];
  /** The work is for no patient, and is placed from here. */
  @Input() nonPatient = false;
  @Output() readonly chosen = new EventEmitter<OrderDirective>();
  @Output() readonly closed = new EventEmitter<void>();

  private allDirectives: Entry<OrderDirective>[] = [];
  private allConcepts: Entry<OrderConcept>[] = [];
  protected directives: Entry<OrderDirective>[] = [];
  protected concepts: Entry<OrderConcept>[] = [];
  /** What the hospital found beyond the user's own. */
  protected further: Entry<OrderConcept>[] = [];
  protected directive?: OrderDirective;
  protected state: LoadState = 'busy';
  protected limit = PORTION;
  private isPicking = false;

  constructor() {
    beforeLeaving(async (way) => {
      if (this.placing.isUnclear) return true;
      if (this.count && !(await this.mayDiscard())) return false;
      if (way === 'away' || !this.stepsBack) return true;
      this.showDirectives();
      return false;
    });
  }

  ngOnInit(): void {
    void this.load();
  }

  /** The way back leads to the directives first. */
  protected get stepsBack(): boolean {
    return !!this.directive && this.directive.directiveCode !== this.first;
  }

  protected get title(): string {
    const { directive, resource } = this;
    return directive
      ? localName(directive.name, directive.localName, resource.lang)
      : resource.label('choose_orders_ro');
  }

  protected get emptyText(): string {
    return this.resource.label(this.search.typed.trim() ? 'nothing_found_list' : 'nothing_to_choose_list');
  }

  protected async load(): Promise<void> {
    this.state = 'busy';
    const directives = await this.read(this.catalogue.orderDirectives());
    this.allDirectives = (directives ?? [])
      .filter(({ directiveControls }) => !this.nonPatient || directiveControls.nonPatientSpecific === 'Y')
      .map((record) => this.entryOf(record, record.name, record.localName));
    const first = this.allDirectives.find(({ record }) => record.directiveCode === this.first);
    if (first) await this.open(first.record);
    else this.showDirectives();
  }

  private async read<Rows>(rows: Promise<Rows>): Promise<Rows | undefined> {
    try {
      const read = await rows;
      this.state = 'ready';
      return read;
    } catch (failure) {
      log('The catalogue could not be read', failure);
      this.state = 'failed';
      return undefined;
    }
  }

  private entryOf<Row>(
    record: Row,
    label: string | undefined,
    local: Parameters<typeof localName>[1],
  ): Entry<Row> {
    const name = localName(label, local, this.resource.lang);
    return { record, name, label };
  }

  private showDirectives(): void {
    this.directive = undefined;
    this.allConcepts = [];
    this.find('');
  }

  protected async open(directive: OrderDirective): Promise<void> {
    this.directive = { ...directive, concepts: [] };
    this.state = 'busy';
    this.allConcepts = [];
    this.find('');
    const { directive: opened } = this;
    const concepts = await this.read(this.catalogue.orderConcepts(directive.directiveCode));
    if (opened !== this.directive) return;
    this.allConcepts = (concepts ?? []).map((record) =>
      this.entryOf(record, record.label, record.localLabel),
    );
    this.find(this.search.typed);
  }

  /** Narrows the list that is open; for concepts, the hospital is asked for further ones. */
  protected find(typed: string): void {
    const namesOf = ({ name, label }: Entry<unknown>) => [name, label];
    this.limit = PORTION;
    this.further = [];
    this.directives = rowsMatching(this.allDirectives, namesOf, typed.trim());
    this.concepts = rowsMatching(this.allConcepts, namesOf, typed.trim());
    void this.content?.scrollToTop();
    if (this.directive) void this.findFurther(typed, this.directive);
    else this.search.typed = typed;
  }

  private async findFurther(typed: string, { directiveCode }: OrderDirective): Promise<void> {
    const hits = await this.search.find(typed, directiveCode);
    const own = new Set(this.allConcepts.map(({ record }) => record.id));
    this.further = hits
      .filter(({ id }) => !own.has(id))
      .map((record) => this.entryOf(record, record.label, record.localLabel));
  }

  protected more({ target }: InfiniteScrollCustomEvent): void {
    this.limit += PORTION;
    void target.complete();
  }

  private get selected(): OrderConcept[] {
    return this.allConcepts.map(({ record }) => record).filter(({ selected }) => selected);
  }

  protected get count(): number {
    return this.selected.length;
  }

  /** One of several; its box shows the tap at once, but it counts only when it may be ordered. */
  protected async toggle(tapped: OrderConcept, box: HTMLInputElement): Promise<void> {
    if (tapped.selected) tapped.selected = false;
    else {
      const concept = await this.pick(tapped);
      if (concept) concept.selected = true;
    }
    box.checked = !!tapped.selected;
  }

  /** The only one, which is taken at once. */
  protected async choose(tapped: OrderConcept): Promise<void> {
    const concept = await this.pick(tapped);
    if (concept) await this.take([concept]);
  }

  /** What was tapped, if it may be ordered. A second tap may come before a check, a form or a question covers the list. */
  private async pick(tapped: OrderConcept): Promise<OrderConcept | undefined> {
    if (this.isPicking) return undefined;
    this.isPicking = true;
    try {
      const directive = this.directive!;
      const concept = await this.ownOf(tapped);
      if (!concept) return undefined;
      if (isHeld(this.cart, concept)) {
        void this.dialogs.toast(textAbout(this.resource, 'already_chosen_dMod', concept));
        return undefined;
      }
      const replaced = replacedBy(this.cart, directive);
      if (replaced && !(await this.agreesTo(concept, replaced))) return undefined;
      if (!(await this.mayOrder(concept, directive, this.place))) return undefined;
      const hadForm = directive.launchClinicalNotesOnSelect === 'Y' && concept.noteContent;
      // Several are confirmed together.
      const isSure = directive.allowMultiple || hadForm || replaced;
      return isSure || (await this.agreesTo(concept)) ? concept : undefined;
    } finally {
      this.isPicking = false;
    }
  }

  private async agreesTo({ label, localLabel }: OrderConcept, replaced?: OrderConcept): Promise<boolean> {
    const { resource } = this;
    const answer = await this.dialogs.ask({
      about: this.place?.patientInfo,
      title: localName(label, localLabel, resource.lang),
      message: replaced ? textAbout(resource, 'replace_dMod', replaced) : resource.label('take_this_dMod'),
      buttons: [
        { text: resource.label('No_cancel_oder_alrt_rOrd'), value: false, cancel: true },
        { text: resource.label('Yes_cancel_oder_alrt_rOrd'), value: true },
      ],
    });
    return answer === true;
  }

  /** The whole record of a search hit, which then stands among the user's own. */
  private async ownOf(tapped: OrderConcept): Promise<OrderConcept | undefined> {
    const { directiveCode } = this.directive!;
    if (this.allConcepts.some(({ record }) => record === tapped)) return tapped;
    const sought = { directiveCode, conceptCode: tapped.id, facilityId: this.resource.facilityId };
    const reply = await this.server.ask(getConceptControls, sought, { busy: 'show_loading_msg' });
    const found = reply && conceptsIn(reply).find(({ id }) => sameKey(id, tapped.id));
    if (!found) {
      if (reply) this.resource.showError(this.resource.label('nothing_found_list'));
      return undefined;
    }
    const entry = this.entryOf(found as OrderConcept, found.label, found.localLabel);
    this.allConcepts = [...this.allConcepts, entry];
    this.concepts = [...this.concepts, entry];
    this.further = this.further.filter(({ record }) => record !== tapped);
    return entry.record;
  }

  protected confirm(): Promise<void> {
    return this.take(this.selected);
  }

  private async take(concepts: OrderConcept[]): Promise<void> {
    const directive = { ...this.directive!, concepts };
    if (!this.nonPatient) return this.chosen.emit(directive);
    const saved = await this.placing.do({
      facilityId: this.resource.facilityId,
      practitionerId: this.resource.resourceId,
      directives: orderedOf([directive]),
    });
    if (saved.end !== 'done') return;
    void this.dialogs.toast(this.resource.label('orders_placed_ro'));
    const [left] = notOrdered([directive], saved.sent.directives);
    if (!left) return this.closed.emit();
    // It was an earlier choice, so that the rest of this one stays.
    for (const concept of concepts) concept.selected &&= left.concepts.includes(concept);
  }
}
