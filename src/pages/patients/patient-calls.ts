import { repositoryCall } from '../../core/server/call';
import type { PatientInfo } from '../../core/records/patient';

export const sendPatientId = repositoryCall<
  { notifyOn: 'uhid'; mobile: string; content: PatientInfo },
  unknown
>('method_notify', '/sms', { saves: true, unjudged: true });
