import openSqlite from '@sqlite.org/sqlite-wasm';
import type { DirectiveEntry, FacilityCatalogue } from './catalogue-calls';
import { CatalogueStore } from './catalogue-store';

const amina = { entity: 'E1', person: 'P1' };
const badr = { entity: 'E1', person: 'P2' };

const facility = (facilityId: string, ...ids: string[]): FacilityCatalogue => ({
  facilityId,
  list: [directive({ selectedConcepts: ids.map((id) => ({ id, label: id })) })],
});

const directive = (fields: Partial<DirectiveEntry>): DirectiveEntry => ({
  directiveCode: 'D1',
  directiveName: 'Directive',
  picklistGroupCode: 'HOMEPAGE',
  ...fields,
});

const textOf = (...catalogs: unknown[]) =>
  JSON.stringify({ status: 'SUCCESS', data: [{ entityId: 'E1', catalogs }] });

const answer = (...catalogs: unknown[]) => new Response(textOf(...catalogs));

const MONDAY = '2027-01-04T08:00:00+03:00';
const TUESDAY = '2027-01-05T08:00:00+03:00';

describe('the stored catalogues', () => {
  let store: CatalogueStore;

  const held = (person = 'P1') =>
    store
      .query('SELECT facility_id, concept_id FROM picklist WHERE person_id = ? ORDER BY rowid', [person])
      .map((row) => `${row['facility_id']}:${row['concept_id']}`)
      .join(' ');

  beforeEach(async () => {
    const sqlite = await openSqlite();
    store = new CatalogueStore(new sqlite.oo1.DB(':memory:'), 'picklist');
    await store.insert(badr, answer(facility('10', 'X')), '', MONDAY);
    await store.insert(amina, answer(facility('10', 'A', 'B'), facility('20', 'C')), '', MONDAY);
  });

  it('takes from a later load only the facilities that it brings, and from a full one everything', async () => {
    expect(held()).toBe('10:A 10:B 20:C');

    await store.insert(amina, answer(facility('20', 'C', 'D')), MONDAY, TUESDAY);
    expect(held()).toBe('10:A 10:B 20:C 20:D');
    expect(store.getLastUpdate(amina).updatedOn).toBe(TUESDAY);

    await store.insert(amina, new Response('{"status":"SUCCESS","data":[]}'), TUESDAY, TUESDAY);
    expect(held()).toBe('10:A 10:B 20:C 20:D');

    await store.insert(amina, answer(facility('20', 'F')), '', TUESDAY);
    expect(held()).toBe('20:F');
    expect(held('P2')).toBe('10:X');
  });

  it.each([
    ['a refusal', '{"status":"FAILURE","message":"Not now.","data":[]}'],
    ['an answer without a list', '{"status":"SUCCESS","data":{}}'],
    ['an answer cut short', textOf(facility('10', 'Z')).slice(0, -9)],
    ['a row that cannot be written', textOf(facility('10', 'Z', 'BROKEN'))],
  ])('keeps the old catalogue after %s', async (_, text) => {
    store.query(`CREATE TRIGGER full BEFORE INSERT ON picklist WHEN new.concept_id = 'BROKEN'
      BEGIN SELECT RAISE(ABORT, 'disk full'); END`);
    await expect(store.insert(amina, new Response(text), '', TUESDAY)).rejects.toThrow();
    expect(held()).toBe('10:A 10:B 20:C');
    expect(store.getLastUpdate(amina).updatedOn).toBe(MONDAY);
  });

  it('skips what it cannot read', async () => {
    const list = [
      null,
      directive({ selectedConcepts: [null, 'text', { label: 'no id' }, { id: 'G' }] as never }),
    ];
    await store.insert(amina, answer(null, { facilityId: '30' }, { facilityId: 10, list }), '', TUESDAY);
    expect(held()).toBe('10:G');
  });

  it('keeps the controls that the server gave, and puts usual ones where it gave none', async () => {
    const concept = { id: 'G', label: 'Glucose', localLabel: [{ locale: 'ar', name: 'سكر' }], dose: 5 };
    const list = [
      directive({ directiveCode: 'OWN', directiveControls: { copy: 'Y' }, selectedConcepts: [concept] }),
      directive({ directiveCode: 'USUAL', referralRelated: 'Y', selectedConcepts: [{ id: 'H' }] }),
    ];
    await store.insert(amina, answer({ facilityId: '10', list }), '', TUESDAY);
    const [own, usual] = store.query('SELECT * FROM picklist WHERE person_id = ? ORDER BY rowid', ['P1']);
    expect(JSON.parse(String(own!['concept_controls']))).toEqual(concept);
    expect(JSON.parse(String(own!['localLabel']))).toEqual(concept.localLabel);
    expect(JSON.parse(String(own!['directive_controls']))).toEqual({
      copy: 'Y',
      picklistGroupCode: 'HOMEPAGE',
    });
    expect(own).toMatchObject({ context: null, updated_date: TUESDAY, times_used: '0' });
    expect(usual).toMatchObject({ context: 'N', localLabel: null });
    expect(JSON.parse(String(usual!['directive_controls']))).toEqual({
      referralRelated: 'Y',
      referralTarget: null,
      integrateHis: null,
      integrateHisType: null,
      isPrescription: null,
      picklistGroupCode: 'HOMEPAGE',
      picklistGroupName: null,
      nonPatientSpecific: 'N',
    });
  });

  it('finds the options in both lists; only a full load takes them away', async () => {
    const other = [directive({ selectedConcepts: [{ id: 'CANCELRCPT' }] })];
    await store.insert(amina, answer({ ...facility('10', 'CANCELB'), otherContent: other }), '', MONDAY);
    expect(store.getLastUpdate(amina).options).toEqual(['CANCELB', 'CANCELRCPT']);
    await store.insert(amina, answer(facility('10', 'CANCELB', 'CANCELAPPT')), MONDAY, TUESDAY);
    expect(store.getLastUpdate(amina).options).toEqual(['CANCELB', 'CANCELRCPT', 'CANCELAPPT']);
    await store.insert(amina, answer(facility('10', 'A')), '', TUESDAY);
    expect(store.getLastUpdate(amina).options).toEqual([]);
  });

  it('forgets a damaged note of the last load, so that everything is loaded anew', () => {
    store.query(`UPDATE kv SET value = '{"updatedOn"'`);
    expect(store.getLastUpdate(amina)).toEqual({ updatedOn: '', options: [] });
  });

  it('goes on in another database when the phone has no room left', async () => {
    const { DB } = (await openSqlite()).oo1;
    const none = new DB(':memory:');
    none.exec('PRAGMA max_page_count = 1');
    store = await CatalogueStore.open(none, 'picklist', async () => new DB(':memory:'));
    await store.insert(amina, answer(facility('10', 'A')), '', MONDAY);
    expect(held()).toBe('10:A');

    const many = facility('10', ...Array.from({ length: 5000 }, (_, at) => `C${at}`));
    for (const updatedOn of ['', MONDAY]) {
      const full = new DB(':memory:');
      store = new CatalogueStore(full, 'picklist', async () => new DB(':memory:'));
      full.exec('PRAGMA max_page_count = 10');
      const taken = store.insert(amina, answer(many), updatedOn, TUESDAY);
      // Changes alone are not enough for an empty one.
      if (updatedOn) await expect(taken).rejects.toThrow('full');
      else await taken;
      expect(store.getLastUpdate(amina).updatedOn).toBe(updatedOn ? '' : TUESDAY);
    }
  });
});
