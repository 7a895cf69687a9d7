import { inject } from '@angular/core';
import type { About } from '../core/screen/about';
import { Dialogs } from '../core/screen/dialogs';
import { beforeLeaving } from '../core/screen/leaving';
import type { Save, ServerReply } from '../core/server/call';
import { Server, type SaveOptions, type Saved, type Wish } from '../core/server/server';
import { Resource } from '../core/state/resource';
import { showDate } from '../core/texts/dates';
import { CashCounterCheck } from './cash-counter-check';
import { UnclearSaves } from './unclear-saves';

/** What a deed needs of the app around it. */
interface Desk {
  server: Pick<Server, 'wish' | 'fulfil'>;
  resource: Resource;
  dialogs: Pick<Dialogs, 'ask'>;
  cashCounter: Pick<CashCounterCheck, 'reopen'>;
  unclearSaves: Pick<UnclearSaves, 'find' | 'note'>;
}

interface DeedOptions extends SaveOptions {
  /** It needs the user's cash counter, which may have been closed elsewhere. */
  movesMoney?: boolean;
}

/** Something that must happen once, such as a payment or a refund. Pages make it by `deed`. */
export class Deed<Body extends object, Data, Reply extends ServerReply<Data>> {
  /** Went out and has no clear answer yet. */
  private unclear?: Wish<Reply>;
  private isRunning = false;

  constructor(
    private readonly desk: Desk,
    private readonly call: Save<Body, Data, Reply>,
    private readonly about: () => About | undefined,
    private readonly options: DeedOptions = {},
  ) {}

  /** Nobody knows whether it happened: the page offers nothing but another try. */
  get isUnclear(): boolean {
    return !!this.unclear;
  }

  /** Does it; as long as something has no clear answer, nothing but that is tried again. */
  async do(body?: Body): Promise<Saved<Reply>> {
    if (this.isRunning) return { end: 'running' };
    this.isRunning = true;
    try {
      const wish = this.unclear ?? (body && (await this.newOrLeft(body)));
      if (!wish) return { end: 'running' };
      // The app may end before the answer is there.
      const forget = await this.desk.unclearSaves.note(wish);
      const { movesMoney, ...options } = this.options;
      const mend = movesMoney ? () => this.desk.cashCounter.reopen() : undefined;
      // Without an answer, the page has a notice of its own.
      const usual = { repeats: 'allowed', unclear: false } as const;
      const saved = await this.desk.server.fulfil(wish, { ...usual, mend, ...options });
      this.unclear = saved.end === 'unanswered' ? wish : undefined;
      if (!this.unclear) await forget();
      return saved;
    } finally {
      this.isRunning = false;
    }
  }

  /** The answer told nothing of what came of it, which is as good as none. */
  doubt(body: Body): void {
    this.unclear = this.desk.server.wish(this.call, body);
  }

  /** Leaves it as it is, for something else. */
  forget(): void {
    this.unclear = undefined;
  }

  /** The same may have been left without an answer: then only the user knows whether this is that one. */
  private async newOrLeft(body: Body): Promise<Wish<Reply> | undefined> {
    const { server, resource, dialogs, unclearSaves } = this.desk;
    const wish = server.wish(this.call, body);
    const left = await unclearSaves.find(wish);
    if (!left) return wish;
    const { at, ...mark } = left;
    const time = showDate(at, 'time');
    const isSame = await dialogs.ask<boolean>({
      about: this.about(),
      message: resource.label('same_or_new_deed').replace('{time}', time),
      strong: [time],
      closable: false,
      buttons: [
        { text: resource.label('same_deed'), value: true },
        { text: resource.label('new_deed'), value: false },
      ],
    });
    if (isSame === undefined) return undefined;
    return isSame ? { ...server.wish(this.call, body, mark), isUnclear: true } : wish;
  }
}

/**
 * Gives a page its way to do something once: `refunding = deed(refund, () => this.patient)`, then
 * `await this.refunding.do(body)`. As long as nobody knows what came of it, the way back asks first.
 */
export function deed<Body extends object, Data, Reply extends ServerReply<Data>>(
  call: Save<Body, Data, Reply>,
  about: () => About | undefined,
  options?: DeedOptions,
): Deed<Body, Data, Reply> {
  const resource = inject(Resource);
  const dialogs = inject(Dialogs);
  const desk = {
    server: inject(Server),
    resource,
    dialogs,
    cashCounter: inject(CashCounterCheck),
    unclearSaves: inject(UnclearSaves),
  };
  const made = new Deed(desk, call, about, options);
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
