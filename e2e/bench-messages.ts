import { keepFile } from '../practice/files';
import { addMessage } from '../practice/messages';
import { DESK } from '../practice/tasks';
import { longestFrame, slowDown, tapped, type Figure } from './figures';
import type { Desk } from './phone';
import { signIn } from './staff';

const MESSAGES = 100;
const PHOTOS = 40;

/** Opens a team's thread of 100 messages with 40 photos, and scrolls through it. */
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
  await slowDown(phone);
  const start = Date.now();
  const newest = `document.querySelector('page-message ion-content').textContent.includes('Message ${MESSAGES}.')`;
  const opening = await tapped(team, newest);
  await phone
    .locator('.photos img')
    .nth(PHOTOS - 1)
    .waitFor();
  const photos = Date.now() - start;
  const frame = await longestFrame(phone, 20_000);
  return [
    { what: `${MESSAGES} messages of a team shown`, value: opening, limit: 3.2 },
    { what: `${PHOTOS} photos of these shown`, value: photos, limit: 5.5 },
    { what: `longest frame while scrolling through ${MESSAGES} messages`, value: frame, limit: 0.22 },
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
