import type { Database, SqlValue } from '../../platform/database';
import type { ServerReply } from '../server/call';
import { isWorthTaking } from '../server/replies';
import type { ChosenDirective, DirectiveEntry, EntityCatalogue } from './catalogue-calls';
import { COLUMNS, directiveRow, optionCodes, placesOf, records, type DirectiveRow } from './catalogue-rows';
import type { Concept } from '../state/types';

/** Whose catalogue it is. */
export interface Owner {
  entity: string;
  person: string;
}

export interface LastUpdate {
  /** When the server was asked; empty when everything is still to come. */
  updatedOn: string;
  /** The codes of the options that the user holds. */
  options: string[];
}

/** The users' catalogues and the key-value table "kv" in the phone's SQL database. */
export class CatalogueStore {
  /** `spare` opens another database, for when the phone has no more room in this one. */
  constructor(
    private database: Database,
    private readonly table: string,
    private readonly spare?: (why: unknown) => Promise<Database>,
  ) {
    this.prepare();
  }

  /** Goes on in the spare database where the phone has no room even for the tables. */
  static async open(
    database: Database,
    table: string,
    spare: (why: unknown) => Promise<Database>,
  ): Promise<CatalogueStore> {
    try {
      return new CatalogueStore(database, table, spare);
    } catch (failure) {
      return new CatalogueStore(await spare(failure), table);
    }
  }

  private prepare(): void {
    const { table } = this;
    this.database.exec(`
      CREATE TABLE IF NOT EXISTS kv (key TEXT PRIMARY KEY, value TEXT);
      CREATE TABLE IF NOT EXISTS ${table} (${COLUMNS.map((column) => `${column} TEXT`).join(', ')});
      CREATE INDEX IF NOT EXISTS ${table}_of_user ON ${table} (person_id, entity_id, facility_id, group_code);
    `);
  }

  /** Runs a statement; the values take the places of its "?". */
  query(sql: string, values: SqlValue[] = []): Record<string, SqlValue>[] {
    return this.database.selectObjects(sql, values);
  }

  getLastUpdate(owner: Owner): LastUpdate {
    const [known] = this.query('SELECT value FROM kv WHERE key = ?', [this.keyOf(owner)]);
    try {
      const { updatedOn, options } = JSON.parse(String(known?.['value'])) as LastUpdate;
      if (typeof updatedOn === 'string' && Array.isArray(options)) return { updatedOn, options };
    } catch {
      // Everything is loaded anew.
    }
    return { updatedOn: '', options: [] };
  }

  /**
   * Takes the server's answer to a request for what changed since `updatedOn`. The answer to an empty one
   * replaces everything that the user had, any other one only the facility catalogues that it brings.
   */
  async insert(
    owner: Owner,
    answer: Pick<Blob, 'text'>,
    updatedOn: string,
    askedAt: string,
  ): Promise<LastUpdate> {
    const reply = JSON.parse(await answer.text()) as Partial<ServerReply<EntityCatalogue[]>>;
    const { data, message } = reply;
    if (!Array.isArray(data) || !isWorthTaking(reply))
      throw new Error(message ?? 'no catalogue in the answer');
    const known = this.getLastUpdate(owner);
    const entities = records(data);
    if (!entities.length) return known;
    if (updatedOn && this.lacksSome(owner, entities))
      throw new Error('only a part of a catalogue in the answer');
    const kept = updatedOn ? known.options : [];
    const update = { updatedOn: askedAt, options: [...new Set([...kept, ...optionCodes(entities)])] };
    try {
      this.write(owner, entities, updatedOn, update);
    } catch (failure) {
      if (!this.spare) throw failure;
      this.database = await this.spare(failure);
      this.prepare();
      // It holds nothing yet, so that changes alone are not enough.
      if (updatedOn) throw failure;
      this.write(owner, entities, updatedOn, update);
    }
    return update;
  }

  /** Whether an answer leaves out something that the user had at a facility it brings: lost, or merely unchanged. */
  private lacksSome({ entity, person }: Owner, entities: EntityCatalogue[]): boolean {
    const facilities = entities.flatMap(({ catalogs }) => records(catalogs));
    const sent = new Set(
      facilities.flatMap(({ facilityId, list }) => [
        String(facilityId),
        ...records(list).flatMap(({ directiveCode, selectedConcepts }) =>
          records(selectedConcepts).map(({ id }) => `${facilityId}/${directiveCode}/${id}`),
        ),
      ]),
    );
    return this.query(
      `SELECT facility_id AS facility, facility_id || '/' || directive_id || '/' || concept_id AS concept
        FROM ${this.table} WHERE entity_id = ? AND person_id = ?`,
      [entity, person],
    ).some(({ facility, concept }) => sent.has(String(facility)) && !sent.has(String(concept)));
  }

  private write(owner: Owner, entities: EntityCatalogue[], updatedOn: string, update: LastUpdate): void {
    this.database.transaction(() => {
      if (!updatedOn) this.forget('entity_id = ? AND person_id = ?', [owner.entity, owner.person]);
      for (const { entityId, catalogs } of entities) {
        for (const { facilityId } of records(catalogs)) {
          this.forget('entity_id = ? AND person_id = ? AND facility_id = ?', [
            entityId,
            owner.person,
            String(facilityId),
          ]);
        }
      }
      for (const place of placesOf(entities)) {
        this.addRows(directiveRow(place, owner.person, update.updatedOn), place.directive.selectedConcepts);
      }
      this.query('REPLACE INTO kv VALUES (?, ?)', [this.keyOf(owner), JSON.stringify(update)]);
    });
  }

  /** Adds the first concept that the user chose from a directive. */
  add(owner: Owner, chosen: ChosenDirective, now: string): void {
    const directive: DirectiveEntry = {
      directiveCode: chosen.directiveCode,
      directiveName: chosen.name,
      initiateCollaborationChannel: chosen.initiateCollaborationChannel,
      launchClinicalNoteOnSelect: chosen.launchClinicalNotesOnSelect,
      CEselectionOption: chosen.allowMultiple ? 'M' : 'S',
      directiveControls: chosen.directiveControls,
      picklistGroupCode: chosen.groupCode,
      picklistGroupName: chosen.groupName,
      picklistGroupSeqNo: chosen.groupSeqNo,
    };
    const row = directiveRow(
      { entityId: owner.entity, facilityId: chosen.facilityId, directive },
      owner.person,
      now,
    );
    this.addRows({ ...row, times_used: '1' }, chosen.concepts.slice(0, 1));
  }

  private forget(where: string, values: SqlValue[]): void {
    this.query(`DELETE FROM ${this.table} WHERE ${where}`, values);
  }

  /** Adds a row for each concept of a directive; one without an id cannot be read and is left out. */
  private addRows(row: DirectiveRow, concepts: Concept[] | undefined): void {
    const columns = Object.keys(row);
    // A list in one JSON text goes in several times as fast as one value after the other.
    this.query(
      `INSERT INTO ${this.table} (${columns.join(', ')}, concept_id, concept_name, concept_controls, localLabel)
        SELECT ${columns.map(() => '?').join(', ')},
          value ->> 'id', value ->> 'label', value, value ->> 'localLabel' FROM json_each(?)`,
      [...Object.values(row), JSON.stringify(records(concepts).filter((concept) => concept.id))],
    );
  }

  private keyOf({ entity, person }: Owner): string {
    return `${this.table}/${entity}/${person}`;
  }
}
