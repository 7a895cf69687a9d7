import { inject } from '@angular/core';
import {
  getCommonReasons,
  getReasons,
  reasonsOf,
  type MasterReason,
  type ReasonList,
  type ReasonTexts,
} from '../core/records/master-calls';
import type { About } from '../core/screen/about';
import { Resource } from '../core/state/resource';
import { Server, pageServer } from '../core/server/server';
import { idle } from '../platform/idle';
import { Pickers } from './pick';

export interface ReasonSource {
  /** Asks the common repository, for pages that look across hospitals. */
  common?: boolean;
  /** Nothing goes on without a reason, so that an empty list is told, too. */
  needed?: boolean;
}

/**
 * Gives a page its way to the reasons of the selected facility: `reasons = reasonLoader()`, then
 * `await this.reasons('visitCreateReason')`, which is empty when there are none to be had. Each list is loaded
 * once for a facility and language; the one that the page will need comes `ahead`.
 */
export function reasonLoader(
  ahead?: ReasonList,
): (list: ReasonList, source?: ReasonSource) => Promise<MasterReason[]> {
  const resource = inject(Resource);
  const server = pageServer();
  const keyOf = (list: ReasonList, common?: boolean) =>
    [list, common || resource.facilityId, resource.lang].join();
  /** The reasons of a reply, kept for the next time. */
  const keep = (key: string, reply?: { data?: ReasonTexts }) => {
    const reasons = reasonsOf(reply?.data, resource.lang);
    if (reasons.length) resource.keptLists.set(key, reasons);
    return reasons;
  };

  if (ahead) void prepare(ahead, inject(Server));
  /** What the page itself asks for goes first. */
  async function prepare(list: ReasonList, server: Server) {
    await idle();
    const key = keyOf(list);
    if (!resource.facilityId || resource.keptLists.has(key)) return;
    const reply = await server.ask(getReasons, { master: list }, { tell: 'log' });
    if (key === keyOf(list)) keep(key, reply);
  }

  return async (list, { common, needed } = {}) => {
    const key = keyOf(list, common);
    const kept = resource.keptLists.get(key);
    if (kept) return kept as MasterReason[];
    const call = common ? getCommonReasons : getReasons;
    const reply = await server.ask(call, { master: list }, { busy: 'show_loading_msg', part: list });
    const reasons = keep(key, reply);
    if (!reasons.length && reply && needed) resource.showError(resource.label('no_reasons_reason'));
    return reasons;
  };
}

/**
 * Gives a page its way to ask for a reason: `chooseReason = reasonChooser()`, then
 * `await this.chooseReason('discountReason')`, which is nothing when the user chose none. It names whom and what it
 * is `about`. Without a backdrop, the page stays as bright as it is.
 */
export function reasonChooser(
  ahead?: ReasonList,
): (
  list: ReasonList,
  options?: ReasonSource & { showBackdrop?: boolean; about?: About },
) => Promise<MasterReason | undefined> {
  const resource = inject(Resource);
  const reasons = reasonLoader(ahead);
  const pickers = inject(Pickers);

  return async (list, { showBackdrop = true, about, ...source } = {}) => {
    const listData = await reasons(list, { ...source, needed: true });
    if (!listData.length) return undefined;
    const title = resource.label(list === 'discountReason' ? 'reason_for_discount' : 'reason_for_cancelling');
    return pickers.row('isReason', listData, { title, about }, showBackdrop);
  };
}
