import { Injectable, inject } from '@angular/core';
import type { SqlValue } from '../../platform/database';
import { log } from '../../platform/log';
import { store } from '../../platform/store';
import { Thread } from '../../platform/thread';
import { getUserCatalogs, type ChosenDirective, type DirectiveControls } from './catalogue-calls';
import { directiveGroups, tileGroups, type DirectiveRow } from './catalogue-groups';
import type { CatalogueStore, Owner } from './catalogue-store';
import { showDate } from '../texts/dates';
import type { LabelKey } from '../texts/labels';
import type { OrderConcept, OrderControls, OrderDirective } from '../records/order';
import { allowedBy } from '../state/permissions';
import { Resource } from '../state/resource';
import { sameKey } from '../server/same-key';
import { Server } from '../server/server';
import type { Concept, HomeConcept, Key } from '../state/types';

/** The columns that tell how a directive is ordered from. */
interface OrderRow {
  directive_id: string;
  directive_name: string;
  localDirectiveName: string | null;
  launch_notes_on_select: string;
  ce_selection_option: string;
  directive_controls: string;
}

/** What rows hold; one that cannot be read costs only itself. */
const readable = <Row, Read>(rows: Row[], read: (row: Row) => Read): Read[] =>
  rows.flatMap((row) => {
    try {
      return [read(row)];
    } catch (failure) {
      log('A row of the catalogue cannot be read', failure);
      return [];
    }
  });

type Jobs = Pick<CatalogueStore, 'query' | 'getLastUpdate' | 'insert' | 'add'>;

/** The signed-in user's catalogue of functions and orders, kept in the phone's SQL database. */
@Injectable({ providedIn: 'root' })
export class Catalogue {
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private readonly table = this.resource.picklistTable;
  private readonly database = new Thread<Jobs>(
    () => new Worker(new URL('./catalogue.worker', import.meta.url), { type: 'module', name: this.table }),
  );

  /** How far this sign-in's catalogue is: on its way, on the phone, or not to be had. */
  state: 'busy' | 'ready' | 'failed' = 'busy';

  private reading = 0;

  /** Whether the tiles of the selected facility are still being read from the phone. */
  get isReading(): boolean {
    return this.reading > 0;
  }

  /** The SQL database's key-value table. */
  readonly keyValues = {
    get: async (key: string): Promise<string | undefined> => {
      const [row] = await this.query<{ value: string }>('SELECT value FROM kv WHERE key = ?', [key]);
      return row?.value;
    },
    set: async (key: string, value: string) =>
      void (await this.query('REPLACE INTO kv VALUES (?, ?)', [key, value])),
    remove: async (key: string) => void (await this.query('DELETE FROM kv WHERE key = ?', [key])),
    clear: async () => void (await this.query('DELETE FROM kv')),
  };

  /** Opens the database, which takes a moment, before anybody waits for it. */
  async open(): Promise<void> {
    try {
      await this.query('SELECT 1');
    } catch (failure) {
      log('The database could not be opened', failure);
    }
  }

  /** Runs a statement on the database; the values take the places of its "?". */
  query<Row>(sql: string, values: SqlValue[] = []): Promise<Row[]> {
    return this.database.run('query', sql, values) as Promise<Row[]>;
  }

  /** Brings the catalogue up to date from the server, unless this sign-in has done so. */
  async update(): Promise<void> {
    if (this.state === 'ready') return;
    this.state = 'busy';
    const owner = this.owner();
    try {
      const known = await this.database.run('getLastUpdate', owner);
      Object.assign(this.resource, allowedBy(known.options));
      await this.load(owner, known.updatedOn);
    } catch (failure) {
      log('The catalogue was not updated', failure);
      if (this.isSignedIn(owner)) this.state = 'failed';
    }
  }

  /** Fetches the whole catalogue anew, because the user asked for it, and tells them how that went. */
  async reset(): Promise<void> {
    if (this.resource.resetPicklistProcess) return;
    this.resource.resetPicklistProcess = true;
    let outcome: LabelKey = 'catalogue_reset_ask';
    try {
      await this.load(this.owner(), '');
    } catch (failure) {
      log('The catalogue was not reset', failure);
      outcome = 'catalogue_not_reset_ask';
    }
    // Signing out has ended it, too.
    if (this.resource.resetPicklistProcess) this.resource.showError(this.resource.label(outcome));
    this.resource.resetPicklistProcess = false;
  }

  /** Sets the tiles and permissions of the selected facility from what the phone holds. */
  async showConcepts(groupCode: string): Promise<void> {
    const owner = this.owner();
    this.reading++;
    try {
      await this.show(groupCode);
    } catch (failure) {
      log('The home concepts could not be read', failure);
      // The next update reads them anew.
      if (this.isSignedIn(owner) && this.state === 'ready') this.state = 'failed';
    } finally {
      this.reading--;
    }
  }

  /** Adds a directive's first concept to those that the user works with. */
  async add(directive: ChosenDirective): Promise<void> {
    try {
      await this.database.run('add', this.owner(), directive, showDate(new Date(), 'moment'));
    } catch (failure) {
      log('The concept was not added', failure);
    }
  }

  /** Counts one more use of a directive, for everybody on this phone. */
  async countUse(directiveCode: string): Promise<void> {
    try {
      await this.query(
        `UPDATE ${this.table} SET times_used = 1 +
          (SELECT CAST(times_used AS INTEGER) FROM ${this.table} WHERE directive_id = ?1 LIMIT 1)
          WHERE directive_id = ?1`,
        [directiveCode],
      );
    } catch (failure) {
      log('The use was not counted', failure);
    }
  }

  /** How a directive is worked with; null when the user lacks it or it cannot be read. */
  async directiveControls(directiveCode: string): Promise<DirectiveControls | null> {
    try {
      const [row] = await this.mine<{ controls: string }>(
        'directive_controls AS controls',
        'directive_id = ?',
        [directiveCode],
      );
      return row ? (JSON.parse(row.controls) as DirectiveControls) : null;
    } catch (failure) {
      log('The directive could not be read', failure);
      return null;
    }
  }

  /** A concept of the user's, from whatever facility and directive. */
  async concept(conceptCode: string): Promise<Concept | undefined> {
    const [row] = await this.mine<{ concept: string }>('concept_controls AS concept', 'concept_id = ?', [
      conceptCode,
    ]);
    return row && (JSON.parse(row.concept) as Concept);
  }

  /** The directives that the user orders from at the selected facility, still without their concepts. */
  async orderDirectives(): Promise<OrderDirective[]> {
    const rows = await this.mine<OrderRow>(
      `min(rowid), directive_id, directive_name, localDirectiveName, launch_notes_on_select,
        ce_selection_option, directive_controls`,
      `facility_id = ? AND group_code IS NOT 'HOMEPAGE' GROUP BY directive_id`,
      [String(this.resource.facilityId)],
    );
    return readable(rows, (row) => ({
      directiveCode: row.directive_id,
      name: row.directive_name,
      localName: row.localDirectiveName,
      launchClinicalNotesOnSelect: row.launch_notes_on_select,
      allowMultiple: row.ce_selection_option === 'M',
      directiveControls: JSON.parse(row.directive_controls) as OrderControls,
      concepts: [],
    }));
  }

  /** What the user orders from a directive at the selected facility. */
  async orderConcepts(directiveCode: string): Promise<OrderConcept[]> {
    const rows = await this.mine<{ concept: string }>(
      'min(rowid), concept_controls AS concept',
      'facility_id = ? AND directive_id = ? GROUP BY concept_id',
      [String(this.resource.facilityId), directiveCode],
    );
    return readable(rows, ({ concept }) => JSON.parse(concept) as OrderConcept);
  }

  private async load(owner: Owner, updatedOn: string): Promise<void> {
    const entities = [owner.entity];
    const { answer, askedAt } = await this.server.sendUnread(getUserCatalogs, {
      updatedOn,
      entities,
      app: 'E',
    });
    try {
      await this.take(owner, answer, updatedOn, showDate(askedAt, 'moment'));
    } catch (failure) {
      if (!updatedOn || !this.isSignedIn(owner)) throw failure;
      log('The changes could not be taken in, so that everything is loaded', failure);
      await this.load(owner, '');
    }
  }

  /** Takes in what the server answered. Changes made while that was on its way belong to the next load. */
  private async take(owner: Owner, answer: Blob, updatedOn: string, askedAt: string): Promise<void> {
    const { options } = await this.database.run('insert', owner, answer, updatedOn, askedAt);
    if (!this.isSignedIn(owner)) return;
    Object.assign(this.resource, allowedBy(options));
    await this.show('HOMEPAGE');
    await this.storeGroups();
    if (this.isSignedIn(owner)) this.state = 'ready';
  }

  private async show(groupCode: string): Promise<void> {
    const facility = this.resource.selectedFacility;
    if (!facility?.fId) return;
    const concepts = await this.conceptsOf(groupCode, facility.fId);
    if (!sameKey(facility.fId, this.resource.selectedFacility?.fId)) return;
    this.resource.allowedDirectives = concepts;
    this.resource.homeDirectives = tileGroups(concepts, this.resource.allowCrossAppointment);
    this.resource.setPermission();
  }

  private async conceptsOf(groupCode: string, facilityId: Key): Promise<HomeConcept[]> {
    const rows = await this.mine<HomeConcept & { concept_controls: string }>(
      `concept_id, concept_name, concept_controls, directive_id, directive_name,
        localDirectiveName, localLabel, localPicklistGroupName`,
      'group_code = ? AND facility_id = ?',
      [groupCode, String(facilityId)],
    );
    return rows.map((row) => ({ ...row, concept_controls: JSON.parse(row.concept_controls) as Concept }));
  }

  /** Keeps the directive groups where the task list looks for them. */
  private async storeGroups(): Promise<void> {
    const rows = await this.mine<DirectiveRow>(
      `DISTINCT group_code AS code, group_name AS name, localPicklistGroupName AS localName,
        group_seq_no AS seq_no, context, facility_id,
        directive_id AS directiveCode, directive_name AS directiveName, localDirectiveName`,
    );
    const groups = directiveGroups(rows);
    const inContext = (context: string) =>
      JSON.stringify(groups.filter((group) => group.context === context));
    await Promise.all([store.set('groups', inContext('N')), store.set('doctorgroups', inContext('Y'))]);
  }

  /** Reads rows of the signed-in user's catalogue, in the server's order. */
  private mine<Row>(columns: string, where = 'true', values: SqlValue[] = []): Promise<Row[]> {
    const { entity, person } = this.owner();
    return this.query<Row>(
      `SELECT ${columns} FROM ${this.table} WHERE entity_id = ? AND person_id = ? AND ${where} ORDER BY rowid`,
      [entity, person, ...values],
    );
  }

  private owner(): Owner {
    return { entity: this.resource.entity ?? '', person: this.resource.personId ?? '' };
  }

  private isSignedIn(owner: Owner): boolean {
    return owner.person === this.resource.personId;
  }
}
