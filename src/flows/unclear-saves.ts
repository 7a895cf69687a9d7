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
const KEY = 'unclearSaves';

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
    await this.changed;
    const digest = await this.digestOf(subject);
    const left = (await this.read()).filter((note) => note.subject === digest).reverse();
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
    };
    this.resource.unclearSaves.set(mark.saveId, wish);
    await this.change(mark, note);
  }

  /** The order of a wallet has gone back, so that what was to be paid with it can't be done any more. */
  async withdraw(transactionId: string): Promise<void> {
    const isPaidWith = ({ body }: Wish) =>
      (body as { transactionId?: string }).transactionId === transactionId;
    await Promise.all(
      [...this.resource.unclearSaves.values()].filter(isPaidWith).map((wish) => this.forget(wish)),
    );
  }

  async forget({ mark }: Wish): Promise<void> {
    this.resource.unclearSaves.delete(mark.saveId);
    await this.change(mark);
  }

  private digestOf(subject: string): Promise<string> {
    return digestOf(`${this.resource.resourceId} ${subject}`);
  }

  private async read(): Promise<Note[]> {
    const notes = (await store.getJson<Note[]>(KEY)) ?? [];
    return notes.filter(({ at }) => Date.now() - at < LONGEST);
  }

  private async change({ saveId }: Wish['mark'], note?: Note): Promise<void> {
    const change = this.changed.then(async () => {
      const others = (await this.read()).filter(({ mark }) => mark.saveId !== saveId);
      await store.set(KEY, JSON.stringify(note ? [...others, note] : others));
    });
    this.changed = change;
    await change;
  }
}
