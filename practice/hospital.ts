import { readFileSync } from 'node:fs';
import multipart, { type Multipart } from '@fastify/multipart';
import files from '@fastify/static';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { Server as SocketServer } from 'socket.io';
import type { TeamTask } from '../src/core/records/task';
import type { Settings } from '../src/core/server/settings';
import { Answers, Failure, Refusal, type Answer } from './answers';
import { appointments } from './appointments';
import { bills } from './bills';
import { cashCounters } from './cash-counters';
import { catalogue } from './catalogue';
import { deposits } from './deposits';
import { documents } from './documents';
import { files as storedFiles, serveFiles } from './files';
import { forms } from './forms';
import { masters } from './masters';
import { messages } from './messages';
import { orders } from './orders';
import { patients } from './patients';
import { payers } from './payers';
import { preferences } from './preferences';
import { prepaid } from './prepaid';
import { registration } from './registration';
import { registrationMasters } from './registration-masters';
import { security } from './security';
import { sockets } from './sockets';
import { sparely } from './spare';
import { start } from './start';
import { taskChanges } from './task-changes';
import { takeNews } from './tasks';
import { team } from './team';
import { terminal } from './terminal';
import { visits } from './visits';
import { wallet } from './wallet';
import { newWorld, type Staff, type World } from './world';

const SUBJECTS = [
  start,
  security,
  catalogue,
  team,
  taskChanges,
  messages,
  preferences,
  cashCounters,
  terminal,
  wallet,
  prepaid,
  masters,
  patients,
  payers,
  registrationMasters,
  registration,
  documents,
  storedFiles,
  forms,
  appointments,
  visits,
  orders,
  bills,
  deposits,
];

/** The calls that must name themselves by a `saveId`, to be done once; no other call knows that field. */
const ONCE = [
  '/create',
  '/createVisit',
  '/settleBill',
  '/collectDeposit',
  '/getPatientRefund',
  '/placeDirectService',
  'api/events/placeHisOrder',
  '/uploadTransaction',
  '/cancelVisit',
  '/cancelAppointment',
  '/cancelBill',
  '/cancelReceipt',
  '/cancelOrder',
  '/cancelDirectService',
  'api/events/cancelHisOrder',
  '/updateTaskStatus',
  'api/events/updateFbMessage',
  '/changepin',
  '/uploadDocument',
  '/resetpin',
];

/** A message that is marked as seen has a key already. */
const isOnce = (path: string, { key }: Record<string, unknown>) =>
  ONCE.includes(path) && !(path === 'api/events/updateFbMessage' && key);

/** How a server misbehaves at the next call of a path. */
export type Trouble =
  | { kind: 'fail'; message?: string; status?: number; retryCount?: number }
  | { kind: 'refuse'; message?: string }
  | { kind: 'late'; milliseconds: number }
  | { kind: 'held'; until: Promise<unknown> }
  // The work is done, but its answer gets lost. After a dropped line, browsers may send the call again themselves.
  | { kind: 'garbage' }
  | { kind: 'drop' };

export interface Received {
  path: string;
  headers: Record<string, unknown>;
  body: Record<string, unknown>;
  /** By which a save is known again. */
  saveId?: unknown;
}

const settings = JSON.parse(
  readFileSync(new URL('../src/assets/config.json', import.meta.url), 'utf8'),
) as Settings;

/** The areas of the central API that work before anybody has signed in. */
const OPEN: unknown[] = ['method_security', 'method_ui'];

/** Both server families and the socket, in memory, for trying and testing the app. Listens on loopback only. */
export class PracticeHospital {
  world: World = newWorld();
  readonly answers = new Answers();
  private readonly web: FastifyInstance = fastify({
    bodyLimit: 32 * 1024 * 1024,
    forceCloseConnections: true,
  });
  private readonly io = new SocketServer(this.web.server, { transports: ['websocket'] });
  private readonly mounted = new Map<string, Answer[]>();
  private readonly troubles: { path: string; trouble: Trouble }[] = [];
  private log: Received[] = [];
  /** What was asked for and does not exist here. */
  readonly unanswered: string[] = [];
  /** The answer to each save, by its id. */
  private readonly saves = new Map<unknown, { wish: string; answer: Promise<unknown> }>();

  /** `appFolder`: a built app to hand out at the same address. */
  constructor(private readonly appFolder?: string) {
    for (const subject of SUBJECTS) subject(this.answers);
    for (const answer of this.answers.list) this.mount(answer);
    sockets(this.io, () => this.world);
    serveFiles(this.web, () => this.world);
    this.web.setNotFoundHandler(({ method, url }, reply) => {
      this.unanswered.push(`${method} ${url}`);
      console.error(`The practice hospital has no answer to ${method} ${url}`);
      return reply.status(404).send({ error: { message: `There is no ${url}.` } });
    });
  }

  async listen(port = 0): Promise<string> {
    await this.web.register(multipart, { attachFieldsToBody: true, limits: { fileSize: 32 * 1024 * 1024 } });
    if (this.appFolder) await this.web.register(files, { root: this.appFolder });
    return this.web.listen({ host: '127.0.0.1', port });
  }

  async close(): Promise<void> {
    await this.io.close();
    await this.web.close();
  }

  /** Forgets everything that was written, received and asked for. */
  reset(): void {
    this.world = newWorld();
    this.troubles.length = 0;
    this.log = [];
    this.unanswered.length = 0;
    this.saves.clear();
  }

  /** Makes the next call of a path go wrong; several wait their turn. */
  misbehave(path: string, trouble: Trouble): void {
    this.troubles.push({ path, trouble });
  }

  /** The calls of a path since the last reset, oldest first. */
  received(path: string): Received[] {
    return this.log.filter((call) => call.path === path);
  }

  /** Tells of a task those to whom it is assigned: a team or a person. */
  emit(event: 'task-added' | 'task-removed', task: Pick<TeamTask, 'assignedTo'> & Partial<TeamTask>): void {
    this.io.to(String(task.assignedTo)).emit(event, task);
  }

  /** Cuts the socket of every phone; they come back by themselves. */
  cutSockets(): void {
    for (const socket of this.io.sockets.sockets.values()) socket.conn.close();
  }

  private mount(answer: Answer): void {
    const { family, base, path, method = 'POST' } = answer.call;
    const url = `/${family}/${base ? settings[base] : ''}${path}`;
    const sharing = this.mounted.get(url);
    if (sharing) return void sharing.push(answer);
    const answers = [answer];
    this.mounted.set(url, answers);
    this.web.route({ method, url, handler: (request, reply) => this.handle(answers, request, reply) });
  }

  private async handle(answers: Answer[], request: FastifyRequest, reply: FastifyReply) {
    const body = await fieldsOf(request);
    // Several calls may share a path, each with fields of its own.
    const fits = ({ call }: Answer) =>
      Object.entries(call.fixed ?? {}).every(([key, value]) => body[key] === value);
    const { call, needs, handle } = answers.filter(fits).sort(byFixedFields)[0] ?? answers[0]!;
    const { saveId, ...fields } = body;
    this.log.push({ path: call.path, headers: request.headers, body: fields, saveId });
    try {
      const staff = this.admit(call, request.headers, body['locale']);
      const trouble = this.takeTrouble(call.path);
      if (trouble?.kind === 'late') await new Promise((done) => setTimeout(done, trouble.milliseconds));
      if (trouble?.kind === 'held') await trouble.until;
      if (trouble?.kind === 'fail') {
        throw new Failure(trouble.message ?? 'The server is not well.', trouble.status, trouble.retryCount);
      }
      if (trouble?.kind === 'refuse') throw new Refusal(trouble.message ?? 'The server refuses this.');
      const needed = this.world.savesOnce && isOnce(call.path, body) ? [...needs, 'saveId'] : needs;
      if (saveId !== undefined && needed === needs) throw new Failure(`${call.path} takes no saveId.`, 400);
      const missing = needed.filter((field) => body[field] === undefined || body[field] === '');
      if (missing.length) throw new Failure(`${call.path} lacks ${missing.join(', ')}.`, 400);
      const answer = await this.once(call, body, () =>
        handle(body as never, { world: this.world, staff: staff as Staff }),
      );
      this.tellNews();
      if (trouble?.kind === 'garbage') return await reply.type('text/html').send('<html>Bad gateway</html>');
      if (trouble?.kind === 'drop') return request.raw.socket.destroy();
      return await reply.type('application/json').send(sparely(call.path, body, answer));
    } catch (problem) {
      if (problem instanceof Refusal) return { status: 'FAILURE', message: problem.message };
      const { message, status, retryCount } =
        problem instanceof Failure ? problem : new Failure(`${call.path}: ${String(problem)}`);
      if (!(problem instanceof Failure)) console.error(problem);
      return reply.status(status).send({ error: { message, retryable: retryCount > 0, retryCount } });
    }
  }

  /** Does what a save asks for once, however often it arrives; a refusal may be asked for again. */
  private async once(
    { path }: Answer['call'],
    { saveId, ...rest }: Record<string, unknown>,
    work: () => unknown,
  ): Promise<unknown> {
    if (!saveId) return work();
    const wish = JSON.stringify([path, rest]);
    const known = this.saves.get(saveId);
    if (known && known.wish !== wish) throw new Refusal('This was asked for in another way before.');
    if (known) return known.answer;
    const answer = Promise.resolve().then(work);
    this.saves.set(saveId, { wish, answer });
    answer.catch(() => this.saves.delete(saveId));
    return answer;
  }

  /** Checks the tokens that a call must carry, and finds who sent it. */
  private admit(
    { family, base, path }: Answer['call'],
    headers: FastifyRequest['headers'],
    locale: unknown,
  ): Staff | undefined {
    if (
      (family === 'central' || path === '/getAllCurrentOrders') &&
      headers['cmapp-token'] !== settings.appToken
    ) {
      throw new Failure('The application token is missing or wrong.', 403);
    }
    if (family === 'central' && OPEN.includes(base)) return undefined;
    const token = /^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1];
    const session = this.world.sessions.find(
      (known) => known[family === 'central' ? 'token' : 'repositoryToken'] === token,
    );
    if (!token || !session) throw new Failure('You are not signed in.', 401);
    if (typeof locale === 'string') session.locale = locale;
    return session.staff;
  }

  /** Tells phones what has become of their tasks. */
  private tellNews(): void {
    for (const { news, readers } of takeNews(this.world)) {
      for (const { staff, locale } of readers) {
        this.io.to(staff.personId).emit(news.event, news.task(locale));
      }
    }
  }

  private takeTrouble(path: string): Trouble | undefined {
    const at = this.troubles.findIndex((waiting) => waiting.path === path);
    return at < 0 ? undefined : this.troubles.splice(at, 1)[0]!.trouble;
  }
}

const byFixedFields = (one: Answer, other: Answer) =>
  Object.keys(other.call.fixed ?? {}).length - Object.keys(one.call.fixed ?? {}).length;

/** The fields of a JSON body, a form with files, or the address of a GET. */
async function fieldsOf(request: FastifyRequest): Promise<Record<string, unknown>> {
  if (!request.isMultipart()) {
    const { query, params, body } = request;
    return { ...(query as object), ...(params as object), ...(body as object) };
  }
  const fields: Record<string, unknown> = {};
  const parts = Object.entries(request.body as Record<string, Multipart>);
  if (parts.slice(0, -1).some(([, { type }]) => type === 'file'))
    throw new Failure('A file is the last part of its form.', 400);
  for (const [name, part] of parts) {
    if (part.type === 'field') fields[name] = part.value;
    else fields[name] = { filename: part.filename, mimetype: part.mimetype, content: await part.toBuffer() };
  }
  return fields;
}
