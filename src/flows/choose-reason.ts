import { inject } from '@angular/core';
import { getReasons, reasonsOf, type MasterReason, type ReasonList } from '../core/records/master-calls';
import { Resource } from '../core/state/resource';
import { pageServer } from '../core/server/server';
import { Pick } from './pick';

/**
 * Gives a page its way to ask for a reason: `chooseReason = reasonChooser()`, then
 * `await this.chooseReason('discountReason')`, which is nothing when the user chose none. Each list is loaded
 * once for the page. Without a backdrop, the page stays as bright as it is.
 */
export function reasonChooser(): (
  list: ReasonList,
  showBackdrop?: boolean,
) => Promise<MasterReason | undefined> {
  const resource = inject(Resource);
  const server = pageServer();
  const pick = inject(Pick);
  const loaded = new Map<ReasonList, MasterReason[]>();

  return async (list, showBackdrop = true) => {
    let listData = loaded.get(list);
    if (!listData) {
      const reply = await server.ask(getReasons, { master: list }, { busy: 'show_loading_msg' });
      listData = reasonsOf(reply?.data, resource.lang);
      if (!listData.length) return undefined;
      loaded.set(list, listData);
    }
    const title = list === 'discountReason' ? 'Reason for discount' : 'Reason for cancellation';
    return pick.row('isReason', listData, { title }, showBackdrop);
  };
}
