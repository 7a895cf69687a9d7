import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { resolveFileUrl, uploadImage } from '../src/core/records/file-calls';
import { Refusal, type Answers } from './answers';
import type { ReceivedFile } from './documents';
import type { World } from './world';

/** The files that belong to forms, tasks and messages. */
export interface Files {
  kept: Map<string, Pick<ReceivedFile, 'mimetype' | 'content'>>;
  /** The addresses handed out, with when they end. */
  addresses: Map<string, { path: string; until: number }>;
}

export const newFiles = (): Files => ({ kept: new Map(), addresses: new Map() });

const HOUR = 3_600_000;
const FOLDER = '/central/files/';

/** Keeps a file and gives its path, which ends in the file's own name. */
export function keepFile(
  { files }: Pick<World, 'files'>,
  name: string,
  file: Omit<ReceivedFile, 'filename'>,
) {
  const filePath = `staff/${randomUUID()}/${name}`;
  files.kept.set(filePath, file);
  return filePath;
}

/** Gives an address under which a kept file opens until then. */
export function addressFor({ files }: Pick<World, 'files'>, path: string, until: number): string {
  const address = FOLDER + randomUUID();
  files.addresses.set(address, { path, until });
  return address;
}

export function files(answers: Answers): void {
  answers.on(uploadImage, ['upload', 'filename'], ({ upload, filename }, { world }) => {
    const file = upload as unknown as ReceivedFile;
    const filePath = keepFile(world, filename as string, file);
    if (!file.mimetype.startsWith('image/')) return { filePath };
    return { filePath, thumbPath: keepFile(world, `small-${filename}`, file) };
  });

  answers.on(resolveFileUrl, ['paths'], ({ paths }, { world: { files } }) =>
    paths.map((path) => {
      if (!files.kept.has(path)) throw new Refusal(`There is no file ${path}.`);
      return addressFor({ files }, path, Date.now() + HOUR);
    }),
  );
}

/** Hands out the files at their addresses, without asking who wants them. */
export function serveFiles(web: FastifyInstance, world: () => World): void {
  web.get(`${FOLDER}:key`, ({ url }, reply) => {
    const { addresses, kept } = world().files;
    const { path = '', until = 0 } = addresses.get(url) ?? {};
    const file = until > Date.now() ? kept.get(path) : undefined;
    if (!file) return reply.status(403).send();
    return reply.type(file.mimetype).send(file.content);
  });
}
