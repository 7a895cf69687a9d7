import { readFileSync } from 'node:fs';
import {
  checkDeviceStatus,
  checkEntitiesForDevice,
  getAlternativeLanguages,
  getLabels,
  registerDevice,
} from '../src/core/state/start-calls';
import type { NameControl } from '../src/core/state/types';
import type { Answers } from './answers';

const texts = (lang: string) =>
  JSON.parse(readFileSync(new URL(`../src/assets/locale/${lang}.json`, import.meta.url), 'utf8')) as Record<
    string,
    string
  >;

/** The fields for a patient's name in one language; the first and the last must be filled. */
const nameControls = (suffix: '' | 'R', missing: string, names: string[]): NameControl[] =>
  names.map((desc, at) => ({
    code: `${'fstl'[at]}Name${suffix}`,
    desc,
    maxLength: 30,
    mandatory: at === 0 || at === 3,
    errMsg: `${desc} ${missing}`,
  }));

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
    depositLimitAmount: 20_000,
    isAltIdsMandatory: true,
    mandatoryAltIdCodes: { citizen: 'NATID' },
    registrationParams: {
      mobile: { minLength: 8, mandatory: true },
      patientName: {
        langArray: [
          {
            locale: 'en',
            nameControls: nameControls('', 'is required', [
              'First name',
              'Second name',
              'Third name',
              'Last name',
            ]),
          },
          {
            locale: 'ar',
            nameControls: nameControls('R', 'مطلوب', [
              'الاسم الأول',
              'الاسم الثاني',
              'الاسم الثالث',
              'اسم العائلة',
            ]),
          },
        ],
      },
    },
  }));
}
