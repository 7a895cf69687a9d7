import { Injectable, inject } from '@angular/core';
import { Opener } from '../../app/pages';
import { resolveFileUrl, uploadImage, type StoredFile } from '../../core/records/file-calls';
import { pageServer, type SaveOptions } from '../../core/server/server';
import { Resource } from '../../core/state/resource';
import type { Key } from '../../core/state/types';
import { download } from '../../platform/download';

/** Milliseconds after which an address is asked for anew; it lasts an hour. */
const FRESH = 50 * 60_000;

/** What pictures are stored as; other files keep their own names. */
export const PICTURE_NAME = 'random.jpg';

/** The name that a stored file was uploaded with. */
export const fileNameOf = (path: string): string => path.slice(path.lastIndexOf('/') + 1);

/**
 * The files of a page that the servers keep; the page lists it under its `providers`. Templates read `addressOf`
 * after the page has called `load`.
 */
@Injectable()
export class StoredFiles {
  private readonly server = pageServer();
  private readonly resource = inject(Resource);
  private readonly opener = inject(Opener);
  private readonly known = new Map<string, { address: string; at: number }>();
  private readonly lost = new Set<string>();

  /** Uploads one file; gives nothing after a failure, which is told as the options say. */
  async upload(
    file: Blob,
    filename: string,
    patientId?: Key,
    options?: SaveOptions,
  ): Promise<StoredFile | undefined> {
    const fields = { filename, upload: file, ...(patientId ? { patientId: String(patientId) } : {}) };
    const saved = await this.server.saveFile(uploadImage, async () => fields, filename, options);
    if (saved.end !== 'done') return undefined;
    const { filePath, thumbPath } = saved.reply.data ?? {};
    if (filePath) return { filePath, thumbPath };
    if (options?.tell !== 'log') this.resource.showError({}, options?.failed);
    return undefined;
  }

  /** Asks for the addresses of stored paths, where there is none yet. */
  async load(paths: string[]): Promise<void> {
    const missing = paths.filter((path) => !this.isFresh(path));
    if (!missing.length) return;
    const options = { tell: 'log', part: missing.join() } as const;
    for (const path of missing) this.lost.delete(path);
    const addresses = (await this.server.ask(resolveFileUrl, { paths: missing }, options))?.data;
    const isAnswered = addresses?.length === missing.length;
    // One that is gone must not hide the others.
    if (!isAnswered && missing.length > 1)
      return void (await Promise.all(missing.map((path) => this.load([path]))));
    for (const [at, path] of missing.entries()) {
      const address = isAnswered && addresses[at];
      if (address) this.known.set(path, { address, at: Date.now() });
      else this.lost.add(path);
    }
  }

  /** Where a picture is to be had; one that is still on the phone is its own address. */
  addressOf(path: string): string | undefined {
    return path.startsWith('data:') ? path : this.known.get(path)?.address;
  }

  /** Whether its address was asked for in vain. */
  isLost(path: string): boolean {
    return this.lost.has(path);
  }

  /** Asks anew for all addresses that were asked for in vain. */
  loadAgain(): Promise<void> {
    return this.load([...this.lost]);
  }

  /** Shows a stored picture, or one that is still on the phone, as large as the screen. */
  async show(picture: string): Promise<void> {
    const address = picture.startsWith('data:') ? picture : await this.freshAddress(picture);
    if (address) await this.opener.modal('PhotoViewer', { address });
  }

  /** Puts a stored file among the phone's downloads. */
  async download(path: string, patientId: Key = ''): Promise<void> {
    const address = await this.freshAddress(path);
    if (!address) return;
    const ending = /\.\w+$/.exec(path)?.[0] ?? '';
    const name = `${patientId}_file${Date.now()}`.replace(/[^\w-]/g, '');
    try {
      await download(address, name + ending);
    } catch (problem) {
      this.resource.showError(problem);
    }
  }

  private async freshAddress(path: string): Promise<string | undefined> {
    await this.load([path]);
    if (!this.isFresh(path)) this.resource.showError({});
    return this.addressOf(path);
  }

  private isFresh(path: string): boolean {
    return Date.now() - (this.known.get(path)?.at ?? -Infinity) < FRESH;
  }
}
