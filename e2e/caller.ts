import settings from '../src/assets/config.json';
import type { Call, ServerReply } from '../src/core/server/call';
import { readReply } from '../src/core/server/replies';
import { addressOf, headersOf, type ServerAccess } from '../src/core/server/transport';
import { signInByPin } from '../src/pages/sign-in/sign-in-calls';

/** Somebody of the staff who speaks to the practice hospital as their phone would, for tests without a screen. */
export class Caller {
  private constructor(private readonly access: ServerAccess) {}

  static async signIn(address: string, mobile = '33112233', pin = '2468'): Promise<Caller> {
    const access = {
      ...settings,
      api_url: `${address}${settings.api_url}`,
      entity_token: settings.appToken,
      usr_token: '',
      repositoryAccess: { url: `${address}/repository/`, token: '' },
      multiFacilityJson: {},
      isMongoRoutes: {},
    } as unknown as ServerAccess;
    const caller = new Caller(access);
    const who = { countryCode: '974', mobile, pin, deviceUuid: 'test' };
    const { credentials } = await caller.get(signInByPin, who as never);
    access.usr_token = credentials!.token!;
    access.repositoryAccess.token = credentials!.repositoryAccess!.token!;
    return caller;
  }

  /** Sends a call and gives the whole reply, or the error body of a failure. */
  async send<Body, Data, Reply extends ServerReply<Data>>(
    call: Call<Body, Data, Reply>,
    body: Body,
    saveId: string | undefined = call.saves === 'once' ? crypto.randomUUID() : undefined,
  ): Promise<Reply> {
    const answer = await fetch(addressOf(this.access, call, body as object), {
      method: call.method ?? 'POST',
      headers: { ...headersOf(this.access, call), 'Content-Type': 'application/json' },
      body: call.method === 'GET' ? undefined : JSON.stringify({ ...body, ...call.fixed, saveId }),
    });
    const text = await answer.text();
    if (answer.ok) return readReply<Reply>(call, text);
    return { status: `HTTP ${answer.status}`, message: JSON.parse(text).error.message } as Reply;
  }

  /** The data of a call that must succeed. */
  async get<Body, Data, Reply extends ServerReply<Data>>(
    call: Call<Body, Data, Reply>,
    body: Body,
    saveId?: string,
  ): Promise<NonNullable<Data>> {
    const { status, data, message } = await this.send(call, body, saveId);
    if (status !== 'SUCCESS') throw new Error(`${call.path}: ${status}, ${message}`);
    return data!;
  }
}
