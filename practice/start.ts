import { readFileSync } from 'node:fs';
import {
  checkDeviceStatus,
  checkEntitiesForDevice,
  getAlternativeLanguages,
  getLabels,
  registerDevice,
} from '../src/core/start-calls';
import type { Answers } from './answers';

const texts = (lang: string) =>
  JSON.parse(readFileSync(new URL(`../src/assets/locale/${lang}.json`, import.meta.url), 'utf8')) as Record<
    string,
    string
  >;

/** What the app asks for before and right after somebody signs in. */
export function start(answers: Answers): void {
  answers.on(checkDeviceStatus, ['deviceUuid'], ({ deviceUuid }, { world }) => {
    if (world.newDevices) world.devices.add(deviceUuid!);
    return (world.devices.has(deviceUuid!) ? { deviceUuid } : undefined)!;
  });
  answers.on(checkEntitiesForDevice, ['deviceUuid'], () => ({ allowedEntities: ['QVHG'] }));
  answers.whole(
    registerDevice,
    ['deviceInfo', 'pushMessageKey', 'appId', 'versionseq'],
    (_body, { world }) => ({ status: 'SUCCESS', updateInfo: world.builds }),
  );

  answers.on(getLabels, ['languages'], ({ languages }) => {
    const sets = [
      { localeId: 'en', nativeName: 'English', default: true, version: 1, labels: texts('en') },
      { localeId: 'ar', nativeName: 'العربية', default: false, version: 1, labels: texts('ar') },
    ];
    const newer = sets.filter(
      (set) => languages.find((held) => held.localeId === set.localeId)?.version !== set.version,
    );
    return { localesList: newer, applicableLocales: ['en', 'ar'] };
  });

  answers.on(getAlternativeLanguages, [], () => ({
    visitReasonControl: 'AN',
    allowToDiscount: 'Y' as const,
    lockClinic: 'W',
    registrationParams: {
      mobile: { minLength: 8, mandatory: true },
      patientName: { langArray: ['en', 'ar'] },
    },
  }));
}
