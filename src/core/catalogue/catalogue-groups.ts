import { groupData } from '../texts/group';
import type { HomeConcept } from '../state/types';

/** Work on appointments of other hospitals; no catalogue holds it, it comes with appointment booking. */
const ACROSS_HOSPITALS: HomeConcept = {
  concept_id: 'QMACROSSAPPT',
  concept_name: 'Appointment/Referrals',
  localLabel: JSON.stringify([{ locale: 'ar', name: 'المواعيد والإحالات' }]),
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

interface Directive {
  directiveCode: string;
  directiveName: string;
  localDirectiveName: string | null;
}

interface Group {
  code: string | null;
  name: string | null;
  localName: string | null;
  seq_no: string | null;
  /** "Y" for work without a patient, "N" for work on one. */
  context: string | null;
  facility_id: string;
}

/** A group of directives of one facility, as the task list offers them. */
export interface DirectiveGroup extends Group {
  directives: Directive[];
}

/** A directive with the fields of the group that it stands in. */
export type DirectiveRow = Group & Directive;

export function directiveGroups(rows: readonly DirectiveRow[]): DirectiveGroup[] {
  const groupOf = ({ code, name, localName, seq_no, context, facility_id }: Group): Group => ({
    code,
    name,
    localName,
    seq_no,
    context,
    facility_id,
  });
  return groupData(rows, groupOf).map((group) => ({
    ...groupOf(group[0]!),
    directives: group.map(({ directiveCode, directiveName, localDirectiveName }) => ({
      directiveCode,
      directiveName,
      localDirectiveName,
    })),
  }));
}
