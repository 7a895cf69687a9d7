import { groupData } from './group';
import type { HomeConcept } from './types';

/** Work on appointments of other hospitals; no catalogue holds it, it comes with appointment booking. */
const ACROSS_HOSPITALS: HomeConcept = {
  concept_id: 'QMACROSSAPPT',
  concept_name: 'Appointment/Referrals',
  concept_controls: { label: 'Across Hospital Appointment / Referal' },
  directive_id: 'QMOPMGMT',
  directive_name: 'Out Patient Management',
};

/** The home screen's tiles, one group a directive, in the catalogue's order. */
export function tileGroups(concepts: readonly HomeConcept[], acrossHospitals: boolean): HomeConcept[][] {
  return groupData(concepts, (concept) => concept.directive_id).map((group) => [
    ...group,
    ...group
      .filter((concept) => acrossHospitals && concept.concept_id === 'QMAPPTBK')
      .map(() => ({ ...ACROSS_HOSPITALS })),
  ]);
}
