type Job = (...args: never[]) => unknown;
type Asked = { id: number; name: string; args: unknown[] };
type Answered = { id: number; result?: unknown; failure?: string };

/** Milliseconds without any answer after which a worker counts as stuck. */
const LONGEST_JOB = 60_000;

/** Whole jobs done by a worker, one after the other in the order asked, while the screen goes on. */
export class Thread<Jobs extends Record<keyof Jobs, Job>> {
  private worker?: Worker;
  private last = 0;
  private readonly waiting = new Map<number, (answer: Answered) => void>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly start: () => Worker) {}

  run<Name extends keyof Jobs & string>(
    name: Name,
    ...args: Parameters<Jobs[Name]>
  ): Promise<Awaited<ReturnType<Jobs[Name]>>> {
    this.worker ??= this.newWorker();
    const id = ++this.last;
    this.worker.postMessage({ id, name, args } satisfies Asked);
    return new Promise((resolve, reject) => {
      if (!this.waiting.size) this.watch();
      this.waiting.set(id, ({ result, failure }) => {
        this.waiting.delete(id);
        if (failure === undefined) resolve(result as Awaited<ReturnType<Jobs[Name]>>);
        else reject(new Error(failure));
      });
    });
  }

  private newWorker(): Worker {
    const worker = this.start();
    worker.onmessage = ({ data }: MessageEvent<Answered>) => {
      this.waiting.get(data.id)?.(data);
      this.watch();
    };
    worker.onerror = ({ message }) => this.giveUp(message ?? 'The worker could not be loaded.');
    return worker;
  }

  /** Waits for the next answer, while there is one to come. */
  private watch(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      if (this.waiting.size) this.giveUp('The worker is stuck.');
    }, LONGEST_JOB);
  }

  /** Ends the worker and all that wait for it; the next job tries with a new one. */
  private giveUp(failure: string): void {
    this.worker?.terminate();
    this.worker = undefined;
    for (const [id, answer] of this.waiting) answer({ id, failure });
  }
}

/** Does a `Thread`'s jobs; called in its worker. When they cannot be made ready, the worker fails as a whole. */
export function serve<Jobs extends Record<keyof Jobs, Job>>(opening: Promise<Jobs>): void {
  opening.catch(reportError);
  let before: Promise<unknown> = opening;
  onmessage = ({ data }: MessageEvent<Asked>) => {
    before = before.then(async () => postMessage(await done(await opening, data)));
  };
}

async function done<Jobs extends Record<keyof Jobs, Job>>(
  jobs: Jobs,
  { id, name, args }: Asked,
): Promise<Answered> {
  try {
    return { id, result: await jobs[name as keyof Jobs](...(args as never[])) };
  } catch (failure) {
    return { id, failure: String(failure) };
  }
}
