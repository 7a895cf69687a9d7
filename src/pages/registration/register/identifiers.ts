import type { Resource } from '../../../core/state/resource';
import type { IdentifierType } from '../registration-calls';
import type { Signup } from './signup';

type Rules = Pick<Resource, 'isAltIdsMandatory' | 'mandatoryAltIdCodes' | 'additionalCheck'>;

/** Who lives and works here has a residence card, visitors have a passport. */
const BY_CATEGORY = { W: 'AK', V: 'PP' } as const;

/** Records keep no category: the identifier tells it. */
export const categoryOf = (identifierType: string | undefined): Signup['citizenType'] =>
  (['W', 'V'] as const).find((category) => BY_CATEGORY[category] === identifierType);

/**
 * The type of identifier that goes with a patient's citizenship, and whether they are registered only with it: that
 * says one setting alone, whatever the types say of themselves.
 */
export function identifierFor(
  { citizen, citizenType }: Pick<Signup, 'citizen' | 'citizenType'>,
  { isAltIdsMandatory, mandatoryAltIdCodes, additionalCheck }: Rules,
  types: readonly IdentifierType[],
): { code?: string; needed: boolean } {
  const isCitizen = citizen === 'Y';
  const wanted = (code: string | undefined) => ({ code, needed: !!isAltIdsMandatory && !!code });
  const byFacility = mandatoryAltIdCodes?.[isCitizen ? 'citizen' : 'nonCitizen'];
  if (isAltIdsMandatory && byFacility) return wanted(byFacility);
  if (isCitizen && additionalCheck?.altIdControlByCitizen?.isNatialityIdMandatory) return wanted('NATID');
  const byCategory = !isCitizen && citizenType && BY_CATEGORY[citizenType];
  if (byCategory) return wanted(byCategory);
  const always = types.find((type) => type.mandatory);
  // Which one people of other countries have shows only when their category is known.
  return wanted((always ?? (isCitizen ? types[0] : undefined))?.code);
}

/** Whether the type depends on why people who are no citizens are here: nothing else asks for it. */
export const dependsOnCategory = ({ isAltIdsMandatory, mandatoryAltIdCodes }: Rules): boolean =>
  !(isAltIdsMandatory && mandatoryAltIdCodes?.nonCitizen);
