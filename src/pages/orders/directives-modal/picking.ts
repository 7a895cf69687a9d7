import { inject } from '@angular/core';
import { Opener } from '../../../app/pages';
import { getItemStock } from '../../../core/catalogue/catalogue-calls';
import { hasForm } from '../../../core/forms/form-record';
import type { OrderConcept, OrderDirective } from '../../../core/records/order';
import { checkEventForEncounter } from '../../../core/records/order-calls';
import type { PatientInfo } from '../../../core/records/patient';
import { Dialogs } from '../../../core/screen/dialogs';
import { pageServer } from '../../../core/server/server';
import { Resource } from '../../../core/state/resource';
import type { Key } from '../../../core/state/types';
import { localName } from '../../../core/texts/labels';
import { filledOf } from '../forms';

/** The visit that is ordered for, and where what is ordered must be in stock. */
export interface OrderPlace {
  facilityId: Key;
  patientId: Key;
  encounterId: Key;
  patientInfo: PatientInfo;
  /** "C" for a clinic. */
  locationType: string;
  locationCode?: string;
}

/**
 * Gives the picker its checks: `mayOrder = orderChecker()`, then `await this.mayOrder(concept, directive, place)`.
 * It tells whether something can be ordered: in stock, not too often in one visit, and with its form filled. Why it
 * cannot, the user has been told.
 */
export function orderChecker() {
  const resource = inject(Resource);
  const server = pageServer();
  const dialogs = inject(Dialogs);
  const opener = inject(Opener);

  const refuse = (text: string) => void dialogs.toast(text, 3000);

  const stockOf = async (
    { id, label, localLabel }: OrderConcept,
    { directiveCode }: OrderDirective,
    { facilityId, locationType, locationCode }: OrderPlace,
  ): Promise<number | undefined> => {
    const sought = { facilityId, directiveCode, locationType, locationCode, conceptCode: id };
    const reply = await server.ask(getItemStock, sought, { busy: 'checking_avail_dMod' });
    if (!reply) return undefined;
    const quantity = Number(reply.data);
    if (quantity > 0) return quantity;
    refuse(`${localName(label, localLabel, resource.lang)} ${resource.label('Out_of_stock_dMod')}`);
    return undefined;
  };

  const isWithinLimit = async (
    { id: conceptCode, validityRules }: OrderConcept,
    { directiveCode }: OrderDirective,
    { encounterId, patientId }: OrderPlace,
  ): Promise<boolean> => {
    const reply = await server.ask(
      checkEventForEncounter,
      { directiveCode, conceptCode, encounterId, patientId },
      { busy: 'show_loading_msg', failed: 'Something_went_wrong_try_after_mod' },
    );
    if (!reply) return false;
    if (Number(reply.data?.count) < Number(validityRules?.restrictEventsCount)) return true;
    refuse(resource.label('Workfolw_already_in_progress_dMod'));
    return false;
  };

  return async (concept: OrderConcept, directive: OrderDirective, place?: OrderPlace): Promise<boolean> => {
    const { checkForQuantity, copyNoteFromHistory } = directive.directiveControls;
    const countsStock = checkForQuantity === 'Y';
    const isLimited = concept.validityRules?.restrictEventsEncounter === 'Y';
    if ((countsStock || isLimited) && !place) {
      resource.showError(resource.label('needs_patient_dMod'));
      return false;
    }
    const qty = countsStock ? await stockOf(concept, directive, place!) : undefined;
    if (countsStock && qty === undefined) return false;
    if (isLimited && !(await isWithinLimit(concept, directive, place!))) return false;
    if (directive.launchClinicalNotesOnSelect !== 'Y' || !hasForm(concept)) return true;
    const filled = await opener.modal('ClinicalForms', {
      concept: [structuredClone(concept)],
      patient: place,
      copy: copyNoteFromHistory === 'Y',
      ...(qty !== undefined && { qty }),
    });
    if (!filled?.data.length) return false;
    Object.assign(concept, filledOf(filled));
    return true;
  };
}
