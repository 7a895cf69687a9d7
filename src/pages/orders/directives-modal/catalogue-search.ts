import { inject } from '@angular/core';
import { conceptsIn, searchCatalog } from '../../../core/catalogue/catalogue-calls';
import type { OrderConcept } from '../../../core/records/order';
import { Overtaken } from '../../../core/server/overtaken';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { LoadState } from '../../../widgets/list-state';

/** From so many letters on, and after so many milliseconds without another, the hospital is asked. */
const LETTERS = 3;
const PAUSE = 1000;

/** Looks for what is typed in the whole catalogue of the hospital; an answer for another text never arrives. */
export class CatalogueSearch {
  typed = '';
  state: LoadState = 'ready';
  /** The hospital has answered for what is typed. */
  hasAnswer = false;

  private readonly server = pageServer(() => this.turn);
  private readonly resource = inject(Resource);
  private turn?: object;

  async find(typed: string, directiveCode: string): Promise<OrderConcept[]> {
    const turn = (this.turn = {});
    this.typed = typed;
    this.hasAnswer = false;
    const searchStr = typed.trim();
    this.state = searchStr.length < LETTERS ? 'ready' : 'busy';
    if (this.state === 'ready') return [];
    await new Promise((done) => setTimeout(done, PAUSE));
    if (turn !== this.turn) throw new Overtaken();
    const { facilityId } = this.resource;
    const sought = { searchStr, directiveCode, facilityId };
    const reply = await this.server.ask(searchCatalog, sought, { tell: 'log' });
    this.hasAnswer = !!reply;
    this.state = reply ? 'ready' : 'failed';
    return (reply ? conceptsIn(reply) : []).filter(({ id }) => id) as OrderConcept[];
  }
}
