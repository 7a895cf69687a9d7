import { keepFile } from '../practice/files';
import { addMessage } from '../practice/messages';
import { DESK } from '../practice/tasks';
import type { Figure } from './figures';
import { LONGEST_FRAME, SLOWER } from './bench-patients';
import type { Desk } from './phone';
import { signIn } from './staff';

const MESSAGES = 100;
const PHOTOS = 40;

/** Opens a team's thread of 100 messages with 40 photos on a slow phone, and scrolls through it. */
export async function benchMessages(desk: Desk): Promise<Figure[]> {
  const { world } = desk.hospital;
  const phone = await desk.phone({ language: 'en' });
  const content = Buffer.from(await phone.evaluate<string>(PHOTO), 'base64');
  const [reader, , ...writers] = world.staff;
  for (let index = 0; index < MESSAGES; index++) {
    const filePath = keepFile(world, 'random.jpg', { mimetype: 'image/jpeg', content });
    addMessage(world, DESK.teamId, writers[index % writers.length]!, {
      message: `Message ${index + 1}.\nThe patient of ten o'clock waits at the front desk.`,
      users: [{ id: reader!.personId, name: reader!.name }],
      images: index % (MESSAGES / PHOTOS) < 1 ? [{ filePath, thumbPath: filePath }] : undefined,
    });
  }
  await signIn(phone);
  await phone.locator('ion-tab-button', { hasText: 'Messages' }).click();
  const team = phone.locator('page-message button.list-row');
  await team.waitFor();
  const chrome = await phone.context().newCDPSession(phone);
  await chrome.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const opened = Date.now();
  await team.click();
  await phone.locator('app-message-item', { hasText: `Message ${MESSAGES}.` }).waitFor();
  const opening = Date.now() - opened;
  await phone
    .locator('.photos img')
    .nth(PHOTOS - 1)
    .waitFor();
  const photos = Date.now() - opened;
  await phone.waitForTimeout(1000);
  const frames = phone.evaluate<number>(LONGEST_FRAME);
  await chrome.send('Input.synthesizeScrollGesture', { x: 200, y: 400, yDistance: 20_000, speed: 8000 });
  await phone.evaluate(() => window.dispatchEvent(new Event('bench-end')));
  const longest = await frames;
  await phone.context().close();
  return [
    { what: `${MESSAGES} messages of a team shown`, value: opening, limit: 1500 },
    { what: `${PHOTOS} photos of these shown`, value: photos, limit: 2500 },
    { what: `longest frame while scrolling through ${MESSAGES} messages`, value: longest, limit: 50 },
  ];
}

/** Runs on the phone: gives a small photo, as text. */
const PHOTO = `(() => {
  const canvas = Object.assign(document.createElement('canvas'), { width: 200, height: 200 });
  const context = canvas.getContext('2d');
  for (let at = 0; at < 200; at++) {
    context.fillStyle = 'hsl(' + at * 7 + ' 50% 50%)';
    context.fillRect(at, 0, 1, 200);
  }
  return canvas.toDataURL('image/jpeg').split(',')[1];
})()`;
