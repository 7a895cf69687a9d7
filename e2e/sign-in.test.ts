import { after, before, test } from 'node:test';
import { Desk } from './phone';
import { signIn } from './staff';

let desk: Desk;
before(async () => void (desk = await Desk.open()));
after(() => desk.close());

for (const language of ['en', 'ar'] as const) {
  test(`a clerk signs in with mobile number and PIN (${language})`, async () => {
    await signIn(await desk.phone({ language }));
  });
}
