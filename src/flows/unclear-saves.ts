import { Injectable, inject } from '@angular/core';
import type { Wish } from '../core/server/server';
import { Resource } from '../core/state/resource';
import { digestOf } from '../platform/digest';
import { store } from '../platform/store';

/** What the phone keeps of something that went out: no word of what was in it. */
interface Note {
  /** The digest of what it was about, and that of its body. */
  subject: string;
  body: string;
  /** By which the server knows it again. */
  mark: Wish['mark'];
  /** When it went out. */
  at: number;
  /** By which it names the money that a machine has taken for it. */
  payment?: string;
}

/** Something that was sent without a clear answer. */
export interface Left extends Pick<Note, 'mark' | 'at'> {
  /** As it went out; gone once the app has begun anew. */
  wish?: Wish;
  /** Whether that was the very same. */
  isLike(wish: Wish): Promise<boolean>;
}

/** Milliseconds after which nobody takes a save for the same. */
const LONGEST = 24 * 3_600_000;
/** What has paid for it may come up later, on a phone that lay unused. */
const KEPT = 30 * LONGEST;
const KEY = 'unclearSaves';

/** A terminal's payment, or the order of a wallet. */
const paymentOf = ({ body }: Wish): string | undefined => {
  const { posTransactionId, transactionId } = body as Record<string, string | undefined>;
  return posTransactionId ?? transactionId;
};

/**
 * What the user has sent without a clear answer: asked for again, from another page or after the app has begun anew, it
 * may be the same.
 */
@Injectable({ providedIn: 'root' })
export class UnclearSaves {
  private readonly resource = inject(Resource);
  /** One change of the list at a time. */
  private changed: Promise<unknown> = Promise.resolve();

  /** What was left of a subject, the latest first. */
  async find(subject: string): Promise<Left[]> {
    const digest = await this.digestOf(subject);
    const isLeft = (note: Note) => note.subject === digest && Date.now() - note.at < LONGEST;
    const left = (await this.notes()).filter(isLeft).reverse();
    return left.map(({ mark, at, body }) => ({
      mark,
      at,
      wish: this.resource.unclearSaves.get(mark.saveId),
      isLike: async ({ name }) => (await digestOf(name)) === body,
    }));
  }

  /** Notes something that goes out now, until it is clear what came of it. */
  async note(subject: string, wish: Wish): Promise<void> {
    const { mark } = wish;
    const note = {
      subject: await this.digestOf(subject),
      body: await digestOf(wish.name),
      mark,
      at: Date.now(),
      payment: paymentOf(wish),
    };
    this.resource.unclearSaves.set(mark.saveId, wish);
    await this.change(mark, note);
  }

  /** What may have used a payment: "open" can still go out again with it; of what is "noted", only the books can tell. */
  async paidWith(payment?: string): Promise<'open' | 'noted' | undefined> {
    const note = (await this.notes()).find((one) => payment && one.payment === payment);
    return note && (this.resource.unclearSaves.has(note.mark.saveId) ? 'open' : 'noted');
  }

  /** The order of a wallet has gone back, so that what was to be paid with it can't be done any more. */
  async withdraw(payment: string): Promise<void> {
    for (const note of await this.notes()) if (note.payment === payment) await this.forget(note);
  }

  async forget({ mark }: Pick<Wish, 'mark'>): Promise<void> {
    this.resource.unclearSaves.delete(mark.saveId);
    await this.change(mark);
  }

  private digestOf(subject: string): Promise<string> {
    return digestOf(`${this.resource.resourceId} ${subject}`);
  }

  private async notes(): Promise<Note[]> {
    await this.changed;
    return (await store.getJson<Note[]>(KEY)) ?? [];
  }

  private async change({ saveId }: Wish['mark'], note?: Note): Promise<void> {
    const change = this.notes().then(async (notes) => {
      const others = notes.filter(({ mark, at }) => mark.saveId !== saveId && Date.now() - at < KEPT);
      await store.set(KEY, JSON.stringify(note ? [...others, note] : others));
    });
    this.changed = change;
    await change;
  }
}
