import { permissionsOf } from '../core/permissions';
import type { Resource } from '../core/resource';
import type { HomeConcept } from '../core/types';

const homeFunction = (concept_id: string, concept_name: string, arabic: string): HomeConcept => ({
  concept_id,
  concept_name,
  directive_id: 'DESK',
  directive_name: 'Front desk',
  localLabel: JSON.stringify([{ locale: 'ar', name: arabic }]),
});

/** A user who may do everything that the openings need. */
export const RIGHTS = {
  homeDirectives: [
    [
      homeFunction('QMOPVSTREG', 'Register visit', 'تسجيل زيارة'),
      homeFunction('QMOPVSTREGBYAPT', 'Visit for appointment', 'زيارة بموعد'),
      homeFunction('QMAPPTBK', 'Book appointment', 'حجز موعد'),
    ],
  ],
  permission: permissionsOf([{ concept_id: 'EDITPAT' }]),
  allowCancelBill: true,
  allowCancelReceipt: true,
} satisfies Partial<Resource>;
