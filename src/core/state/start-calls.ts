import { centralCall, openCall, repositoryCall, type ServerReply } from '../server/call';
import type { DeviceRecord } from '../../platform/device';
import type { Resource } from './resource';
import type { Key, LabelSet, Phrase, TeamMember } from './types';

/** One build that the server offers to this version of the app. */
export interface UpdateEntry {
  appversion?: string;
  published?: string;
  force?: unknown;
  updates?: { enhancements?: string[]; bugs?: string[] };
  link?: string;
  controls?: { autoDownload?: boolean };
}

export const checkDeviceStatus = openCall<
  { deviceUuid?: string },
  object,
  ServerReply<object> & { hasBetaAccess?: unknown }
>('method_security', '/checkdevicestatus');

export const checkEntitiesForDevice = openCall<{ deviceUuid?: string }, { allowedEntities?: Key[] }>(
  'method_security',
  '/checkentitiesfordevice',
  { locale: false },
);

export interface DeviceRegistration {
  deviceInfo: DeviceRecord;
  pushMessageKey: string;
  accType: 'E';
  appId: string;
  versionseq: string | number;
  appType: string;
  hasBetaAccess?: unknown;
}

export const registerDevice = openCall<
  DeviceRegistration,
  unknown,
  ServerReply & { updateInfo?: UpdateEntry[] }
>('method_security', '/registerdevice', { locale: false });

export const getLabels = openCall<
  { appType: 'E'; languages: Pick<LabelSet, 'localeId' | 'version'>[] },
  { localesList: LabelSet[]; applicableLocales: string[] }
>('method_ui', '/labels', { locale: false });

/** The facility settings, under the names that they also have in the shared state. */
export type FacilitySettings = Partial<
  Pick<
    Resource,
    | 'allowMultiLanName'
    | 'multiLineName'
    | 'langArray'
    | 'isAltIdsMandatory'
    | 'mandatoryAltIdCodes'
    | 'visitReasonControl'
    | 'additionalCheck'
    | 'lockClinic'
    | 'registrationParams'
    | 'depositLimitAmount'
    | 'patterns'
  >
> & { allowToDiscount?: 'Y' | 'N' };

export const getAlternativeLanguages = repositoryCall<object, FacilitySettings>(
  'method_masters',
  '/getAlternativeLanguages',
);

/** What a user holds on the central server besides their catalogue. */
export const getUserCache = centralCall<object, { teams?: TeamMember[]; phrases?: Phrase[] }>(
  'method_user',
  '/getUserCache',
);
