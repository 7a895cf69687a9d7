import { centralCall, repositoryCall } from '../server/call';
import type { Key } from '../state/types';
import type { EarlierResult, FormContent } from './form-record';

/** What was measured before ("domain"), or the results of an order; newest first. */
export const getReportsForForms = repositoryCall<
  {
    domain: boolean;
    /** Days. */
    previousResultsSince?: number;
    limit?: number;
    patient: string;
    domainCode?: string;
  },
  EarlierResult[]
>('method_visits', '/getReportsForForms', { unjudged: true });

/** The patient's newest form of a concept. */
export const getOpenForm = centralCall<
  { conceptCode: string; encounterId?: Key; patientId: Key },
  { noteContent?: FormContent }
>(undefined, 'api/event/getOpenForm');
