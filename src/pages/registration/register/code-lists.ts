import { inject } from '@angular/core';
import type { Coded } from '../../../core/records/patient';
import type { Load } from '../../../core/server/call';
import { pageServer, type AskOptions } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';

/**
 * Gives a page its way to the facility's lists of titles, relations and identifier types: `codeList = codeLists()`,
 * then `await this.codeList(getTitles)`. Each list is loaded once for a facility and language.
 */
export function codeLists() {
  const resource = inject(Resource);
  const server = pageServer();

  return async <Row extends Coded>(
    call: Load<object, { codes?: Row[] }>,
    options: AskOptions = { busy: 'show_loading_msg' },
  ): Promise<readonly Row[] | undefined> => {
    const name = [resource.facilityId, resource.lang, call.path, call.fixed?.['master']].join();
    const kept = resource.keptLists.get(name);
    if (kept) return kept as Row[];
    const reply = await server.ask(call, {}, options);
    const rows = reply?.data?.codes;
    if (rows?.length) resource.keptLists.set(name, rows);
    return reply && (rows ?? []);
  };
}
