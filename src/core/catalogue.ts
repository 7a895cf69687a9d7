import { Injectable, inject } from '@angular/core';
import { getUserCatalogs, type EntityCatalogue } from './catalogue-calls';
import { tileGroups } from './catalogue-tiles';
import { Resource } from './resource';
import { sameKey } from './same-key';
import { Server } from './server';

/** The signed-in user's catalogue of functions and orders. */
@Injectable({ providedIn: 'root' })
export class Catalogue {
  private readonly resource = inject(Resource);
  private readonly server = inject(Server);
  private entities: EntityCatalogue[] = [];

  complete = false;

  private readonly values = new Map<string, string>();
  readonly keyValues = {
    get: async (key: string) => this.values.get(key),
    set: async (key: string, value: string) => void this.values.set(key, value),
    remove: async (key: string) => void this.values.delete(key),
    clear: async () => this.values.clear(),
  };

  /** Brings the catalogue up to date from the server, once a sign-in, and shows the tiles again. */
  async update(): Promise<void> {
    if (this.complete) return;
    const { entity = '' } = this.resource;
    const body = { updatedOn: '', entities: [entity], app: 'E' as const };
    const reply = await this.server.ask(getUserCatalogs, body, { tell: 'log' });
    if (!Array.isArray(reply?.data)) return;
    this.entities = reply.data;
    this.complete = true;
    await this.showConcepts('HOMEPAGE');
  }

  /** Sets the tiles and permissions of the selected facility from what the phone holds. */
  async showConcepts(groupCode: string): Promise<void> {
    const facility = this.resource.selectedFacility;
    if (!facility?.fId) return;
    this.resource.allowedDirectives = this.entities
      .flatMap((entity) => entity.catalogs)
      .filter((catalogue) => sameKey(catalogue.facilityId, facility.fId))
      .flatMap((catalogue) => catalogue.list)
      .filter((directive) => directive.picklistGroupCode === groupCode)
      .flatMap((directive) =>
        (directive.selectedConcepts ?? []).map((concept) => ({
          concept_id: concept.id!,
          concept_name: concept.label!,
          concept_controls: concept,
          directive_id: directive.directiveCode,
          directive_name: directive.directiveName,
          localDirectiveName: JSON.stringify(directive.localDirectiveName),
          localLabel: JSON.stringify(concept.localLabel),
        })),
      );
    this.resource.homeDirectives = tileGroups(
      this.resource.allowedDirectives,
      this.resource.allowCrossAppointment,
    );
    this.resource.setPermission();
  }
}
