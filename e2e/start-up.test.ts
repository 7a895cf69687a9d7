import assert from 'node:assert/strict';
import { test } from 'node:test';
import { deskForTests } from './phone';
import { configured, textsOf } from './staff';

const desk = await deskForTests();

/** Makes the browser a phone whose push and download services work; what the app asks of them is in `asked`. */
const ANDROID = `${configured({ pushId: '4711' })} {
  const later = window.setTimeout;
  const listeners = {};
  window.asked = [];
  window.answers = { receive: 'granted', storage: 'granted' };
  const methods = (rtype, ...names) => names.map((name) => ({ name, rtype }));
  window.CapacitorCustomPlatform = { name: 'android', plugins: {} };
  window.Capacitor = {
    PluginHeaders: [
      {
        name: 'PushNotifications',
        methods: [...methods('promise', 'requestPermissions', 'register', 'removeAllListeners'), ...methods('callback', 'addListener')],
      },
      { name: 'SplashScreen', methods: methods('promise', 'hide') },
      { name: 'SystemDownload', methods: methods('promise', 'requestPermissions', 'clear', 'start') },
    ],
    nativeCallback: async (plugin, method, { eventName }, callback) => void (listeners[eventName] = callback),
    nativePromise: async (plugin, method, options) => {
      window.asked.push({ plugin, method, options });
      if (method === 'register') later(() => listeners.registration({ value: 'push-1' }));
      return window.answers;
    },
  };
}`;

test('a first start shows sign-in in English and fetches every label set', async () => {
  const phone = await desk.phone();
  await phone.getByLabel('Mobile number').waitFor();
  assert.deepEqual(desk.hospital.received('/labels')[0]!.body, { appType: 'E', languages: [] });
  assert.equal(desk.hospital.received('/registerdevice').length, 0, 'a browser has no push service');
  await phone.waitForFunction(`localStorage.getItem('selectLang') === 'en'`);
  await phone.reload();
  await phone.getByLabel('Mobile number').waitFor();
  const [, again] = desk.hospital.received('/labels');
  assert.deepEqual(again!.body['languages'], [
    { localeId: 'en', version: 1 },
    { localeId: 'ar', version: 1 },
  ]);
});

test('a phone that speaks Arabic shows its stored labels before any server answers', async () => {
  const labels = { please_wait_sign: 'لحظة من فضلك' };
  const sets = JSON.stringify([{ localeId: 'ar', version: 0, labels }]);
  let answer = () => {};
  const until = new Promise<void>((resolve) => (answer = resolve));
  for (const path of ['/checkdevicestatus', '/labels'])
    desk.hospital.misbehave(path, { kind: 'held', until });
  const before = `localStorage.getItem('available_languages') ?? localStorage.setItem('available_languages', '${sets}')`;
  const phone = await desk.phone({ language: 'ar', before });
  await phone.getByLabel(labels.please_wait_sign).waitFor();
  assert.equal(await phone.locator('html').getAttribute('dir'), 'rtl');
  answer();
  await phone.getByRole('heading', { name: 'تسجيل الدخول' }).waitFor();
});

test('an unknown phone shows its identifier, and signs in once it is registered', async () => {
  const { world } = desk.hospital;
  world.newDevices = false;
  const phone = await desk.phone({ before: ANDROID });
  const text = await textsOf(phone);
  const identifier = phone.getByRole('button', { name: /^[\da-f-]{36}$/ });
  await identifier.click();
  await phone.getByText(text('copied_to_clip_sign')).waitFor();
  const copied = await phone.evaluate<string>('navigator.clipboard.readText()');
  assert.equal(copied, await identifier.innerText());
  assert.equal(desk.hospital.received('/registerdevice').length, 0);
  await phone.getByRole('button', { name: 'Caremosaic VQ v1.0.0' }).click({ clickCount: 5 });
  await phone.locator('page-flag-more').getByText(copied).waitFor();
  await phone.keyboard.press('Escape');

  world.devices.add(copied);
  await phone.getByRole('button', { name: text('check_again_sign') }).click();
  await phone.getByLabel(text('mobile_number_sign')).waitFor();
  await phone.getByText('OR', { exact: true }).waitFor();
});

test('a phone whose check fails can check again', async () => {
  desk.hospital.misbehave('/checkdevicestatus', { kind: 'fail' });
  desk.hospital.misbehave('/checkdevicestatus', { kind: 'refuse', message: 'Come back at eight.' });
  const phone = await desk.phone({ before: ANDROID });
  await phone.getByText('This phone could not be checked').waitFor();
  // Push messages come all the same.
  await phone.waitForFunction(`window.asked.some(({ method }) => method === 'register')`);
  await phone.getByRole('button', { name: 'Check again' }).click();
  await phone.getByText('Come back at eight.').waitFor();
  await phone.getByRole('button', { name: 'OK' }).click();

  // It checks by itself when its network comes back.
  const registered = phone.waitForRequest('**/registerdevice');
  await phone.evaluate(`dispatchEvent(new Event('online'))`);
  await phone.getByLabel('Mobile number').waitFor();
  await registered;
});

test('who was here before types their PIN while the servers are still asked about the phone', async () => {
  const user = JSON.stringify({ mobile: '33112233', countryCode: '974', personName: 'Amina Rahal' });
  desk.hospital.misbehave('/checkdevicestatus', { kind: 'late', milliseconds: 20_000 });
  const phone = await desk.phone({ before: `localStorage.setItem('userContext', '${user}')` });
  await phone.getByLabel('PIN').fill('2468');
  await phone.getByRole('tab', { name: 'Actions' }).waitFor();
});

test('a phone that keeps no values has all its words', async () => {
  const blocked = `Object.defineProperty(window, 'localStorage', { get: () => { throw new Error('blocked'); } })`;
  const phone = await desk.phone({ before: blocked });
  await phone.getByLabel('Mobile number').fill('33112233');
  await phone.getByRole('button', { name: 'Next' }).click({ trial: true });
});

test('newer builds are offered over the sign-in screen, and the first is fetched', async () => {
  const link = 'https://builds.example/app.apk';
  const updates = { enhancements: ['Faster search'], bugs: ['Labels print again'] };
  desk.hospital.world.builds = [
    {
      appversion: '1.2.0',
      published: new Date(2026, 11, 24, 8).toISOString(),
      force: true,
      updates,
      link,
      controls: { autoDownload: true },
    },
    { appversion: '1.1.0', force: 'N', updates: { enhancements: [], bugs: ['Fewer crashes'] } },
  ];
  const phone = await desk.phone({ before: ANDROID });
  const offer = phone.locator('ion-modal article');
  await offer.nth(1).waitFor();
  assert.deepEqual(
    (await offer.allInnerTexts()).map((text) => text.split(/\n+/)),
    [
      [
        '1.2.0',
        '24 Dec 2026',
        'This is a critical update.',
        'New features',
        'Faster search',
        'Fixes',
        'Labels print again',
      ],
      ['1.1.0', 'Fixes', 'Fewer crashes'],
    ],
  );

  const asked = () =>
    phone.evaluate<{ method: string; options: object }[]>(
      `asked.filter(({ plugin }) => plugin === 'SystemDownload')`,
    );
  await phone.evaluate(`answers.storage = 'denied'`);
  await phone.getByRole('button', { name: 'Download' }).click();
  await phone.waitForFunction(
    `asked.at(-1).plugin === 'SystemDownload' && asked.at(-1).method === 'requestPermissions'`,
  );
  await phone.evaluate(`answers.storage = 'granted'`);
  await phone.getByRole('button', { name: 'Download' }).click();
  await phone.waitForFunction(`asked.at(-1).method === 'start'`);
  assert.deepEqual(
    (await asked()).map(({ method }) => method),
    ['clear', 'requestPermissions', 'clear', 'requestPermissions', 'start'],
  );
  assert.deepEqual((await asked()).at(-1)!.options, {
    title: 'Pavlet Quorvelle',
    mimeType: 'application/vnd.android.package-archive',
    folder: 'Downloads',
    fileName: 'TusQm24.apk',
    url: link,
  });
  await phone.getByRole('button', { name: 'Not now' }).click();
  await phone.getByLabel('Mobile number').click();
});

test('an unreadable configuration is told in plain words, without the splash picture over them', async () => {
  const phone = await desk.phone({ before: ANDROID });
  await phone.route('**/config.json', (route) => route.fulfill({ status: 200, body: '{ "api_url": ' }));
  await phone.reload();
  assert.match(await phone.getByRole('alert').innerText(), /assets\/config\.json/);
  await phone.waitForFunction(
    `asked.some(({ plugin, method }) => plugin === 'SplashScreen' && method === 'hide')`,
  );
});
