import { randomUUID } from 'node:crypto';
import type { SignInData } from '../src/core/state/signed-in-user';
import { precheck, resetPin, sendResetCode, signInByPin, signUp } from '../src/pages/sign-in/sign-in-calls';
import { Refusal, type Answers } from './answers';
import { now } from './dates';
import type { Staff, World } from './world';

/** The one-time code that every phone number gets here. */
export const CODE = '135790';

/** Mobile checks, one-time codes, and the ways to sign in. */
export function security(answers: Answers): void {
  answers.whole(precheck, ['countryCode', 'mobile', 'deviceUuid'], (body, { world }) => {
    const staff = staffOf(world, body);
    if (staff?.pin) {
      return { status: 'SUCCESS', registered: true, personId: staff.personId, personName: staff.name };
    }
    if (!staff) return { status: 'SUCCESS', registered: false, allowed: false };
    world.codes.set(staff.mobile, CODE);
    return { status: 'SUCCESS', registered: false, allowed: true, persons: [{ person_id: staff.personId }] };
  });

  // The same path serves both ways in; a hospital user comes with `hisuserid`.
  answers.on(signInByPin, ['deviceUuid'], (body, { world }) => {
    const { hisuserid, password } = body as { hisuserid?: string | null; password?: string };
    if (hisuserid !== undefined) {
      const user = world.staff.find(({ hospitalUser }) => hospitalUser && hospitalUser.id === hisuserid);
      if (!user || user.hospitalUser?.password !== password)
        throw new Refusal('User id or password is wrong.');
      return signedIn(world, user);
    }
    const staff = staffOf(world, body);
    if (!staff?.pin || staff.pin !== body.pin) throw new Refusal('The PIN is wrong.');
    return signedIn(world, staff);
  });

  answers.on(signUp, ['countryCode', 'mobile', 'pin', 'otp', 'deviceUuid', 'personId'], (body, { world }) => {
    const staff = staffOf(world, body);
    if (!staff || staff.pin || staff.personId !== body.personId)
      throw new Refusal('This number cannot sign up.');
    takeCode(world, staff, body.otp);
    staff.pin = body.pin;
    return signedIn(world, staff);
  });

  answers.on(sendResetCode, ['countryCode', 'mobile', 'app'], (body, { world }) => {
    const staff = staffOf(world, body);
    if (!staff) throw new Refusal('Nobody has this number.');
    world.codes.set(staff.mobile, CODE);
    return {};
  });

  answers.on(resetPin, ['countryCode', 'mobile', 'otp', 'pin'], (body, { world }) => {
    const staff = staffOf(world, body);
    if (!staff) throw new Refusal('Nobody has this number.');
    takeCode(world, staff, body.otp);
    staff.pin = body.pin;
    return {};
  });
}

function staffOf(world: World, { countryCode, mobile }: { countryCode?: string; mobile?: string }) {
  return world.staff.find((staff) => staff.countryCode === countryCode && staff.mobile === mobile);
}

function takeCode(world: World, staff: Staff, code: string): void {
  if (world.codes.get(staff.mobile) !== code) throw new Refusal('The code is wrong or was used already.');
  world.codes.delete(staff.mobile);
}

function signedIn(world: World, staff: Staff): SignInData {
  const session = { staff, token: randomUUID(), repositoryToken: randomUUID() };
  world.sessions.push(session);
  staff.lastSignIn = { facilityId: staff.facilities[0]!, time: now() };
  const facilities = staff.facilities.flatMap((id) => world.facilities.filter(({ fId }) => fId === id));
  return {
    entityId: 'QVHG',
    resourceId: staff.resourceId,
    personId: staff.personId,
    name: staff.name,
    photoUrl: staff.photoUrl,
    controls: staff.controls,
    credentials: {
      token: session.token,
      repositoryAccess: { url: '/repository/', token: session.repositoryToken },
    },
    // Their ids have two names, which they take in turn.
    facilities: facilities.map(({ fId, ...facility }, index) => ({
      ...(index % 2 ? { fId } : { facilityId: fId }),
      ...facility,
      teams: index ? [] : staff.teams,
    })),
    selectedFacility: facilities[0],
    multiFacilityJson: {},
    isMongoRoutes: {},
  };
}
