import { Injectable, inject } from '@angular/core';
import type { Wish } from '../core/server/server';
import { Resource } from '../core/state/resource';
import { digestOf } from '../platform/digest';
import { store } from '../platform/store';

/** By which the server knows something again, and when it went out. */
type Note = Wish['mark'] & { at: number };

/** Milliseconds after which nobody takes a save for the same. */
const LONGEST = 24 * 3_600_000;

/**
 * What the user has sent without a clear answer: asked for again, from another page or after the app has begun anew, it
 * may be the same. The phone keeps no word of what was in it.
 */
@Injectable({ providedIn: 'root' })
export class UnclearSaves {
  private readonly resource = inject(Resource);

  async find(wish: Wish): Promise<Note | undefined> {
    const note = await store.getJson<Note>(await this.keyOf(wish));
    return note && Date.now() - note.at < LONGEST ? note : undefined;
  }

  /** Notes something that goes out now; gives what forgets it once its answer is clear. */
  async note(wish: Wish): Promise<() => Promise<void>> {
    const key = await this.keyOf(wish);
    const note: Note = { ...wish.mark, at: Date.now() };
    await store.set(key, JSON.stringify(note));
    return () => store.remove(key);
  }

  private async keyOf({ name }: Wish): Promise<string> {
    return `unclear_${await digestOf(`${this.resource.resourceId} ${name}`)}`;
  }
}
