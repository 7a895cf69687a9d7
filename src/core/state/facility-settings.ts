import type { Resource } from './resource';
import type { Facility } from './types';
import type { FacilitySettings } from './start-calls';

/** Replaces the settings of the facility before; one that the server leaves out gets its usual value. */
export function takeFacilitySettings(resource: Resource, settings: FacilitySettings): void {
  resource.allowMultiLanName = settings.allowMultiLanName || false;
  resource.multiLineName = settings.multiLineName || false;
  resource.langArray = settings.langArray;
  resource.isAltIdsMandatory = settings.isAltIdsMandatory || false;
  resource.mandatoryAltIdCodes = settings.mandatoryAltIdCodes;
  resource.visitReasonControl = settings.visitReasonControl || 'NA';
  resource.allowToDiscount = settings.allowToDiscount !== 'N';
  resource.additionalCheck = settings.additionalCheck || null;
  resource.lockClinic = settings.lockClinic;
  resource.registrationParams = settings.registrationParams;
  resource.depositLimitAmount = settings.depositLimitAmount;
  resource.patterns = settings.patterns;
}

/** Works at a facility from now on; what was known of the one before is forgotten. */
export function takeFacility(resource: Resource, facility: Facility | undefined): void {
  Object.assign(resource, { selectedFacility: facility });
  resource.cashCounter = undefined;
  resource.selectedClinic = undefined;
  resource.allowedDirectives = [];
  resource.homeDirectives = [];
  resource.clearPermission();
  takeFacilitySettings(resource, {});
}
