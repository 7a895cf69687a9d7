import { inject } from '@angular/core';
import type { About } from '../core/screen/about';
import { Dialogs } from '../core/screen/dialogs';
import { beforeLeaving } from '../core/screen/leaving';
import type { Call, ServerReply } from '../core/server/call';
import { pageServer, type PageServer, type SaveOptions, type Saved } from '../core/server/server';
import { Resource } from '../core/state/resource';

/** Something that must happen once, such as a payment or a refund. Pages make it by `deed`. */
export class Deed<Body extends object, Data, Reply extends ServerReply<Data>> {
  /** Went out and has no clear answer yet. */
  unclear?: Body;

  constructor(
    private readonly server: Pick<PageServer, 'save'>,
    private readonly call: Call<Body, Data, Reply>,
    private readonly options?: SaveOptions,
  ) {}

  /** Nobody knows whether it happened: the page offers nothing but another try. */
  get isUnclear(): boolean {
    return !!this.unclear;
  }

  /** Does it; as long as something has no clear answer, nothing but that is tried again. */
  async do(body: Body): Promise<Saved<Reply>> {
    // The page may change its records in place while the answer is awaited.
    const wish = this.unclear ?? structuredClone(body);
    const saved = await this.server.save(this.call, wish, { repeats: 'allowed', ...this.options });
    if (saved.end !== 'running') this.unclear = saved.end === 'unanswered' ? wish : undefined;
    return saved;
  }
}

/**
 * Gives a page its way to do something once: `refunding = deed(refund, () => this.patient)`, then
 * `await this.refunding.do(body)`. As long as nobody knows what came of it, the way back asks first.
 */
export function deed<Body extends object, Data, Reply extends ServerReply<Data>>(
  call: Call<Body, Data, Reply>,
  about: () => About | undefined,
  options?: SaveOptions,
): Deed<Body, Data, Reply> {
  const resource = inject(Resource);
  const dialogs = inject(Dialogs);
  const made = new Deed(pageServer(), call, options);
  beforeLeaving(async () => {
    if (!made.isUnclear) return true;
    const answer = await dialogs.ask({
      about: about(),
      message: resource.label('leave_unclear_deed'),
      buttons: [
        { text: resource.label('stay_leave'), value: false, cancel: true },
        { text: resource.label('leave_pay'), value: true },
      ],
    });
    return answer === true;
  });
  return made;
}
