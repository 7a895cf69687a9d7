import type { Call, ServerReply } from '../src/core/server/call';
import type { Staff, World } from './world';

/** Ends a call with a refusal: an answered call that the server did not carry out. */
export class Refusal extends Error {}

/** Ends a call with a failure: an HTTP status and the error body of the real servers. */
export class Failure extends Error {
  constructor(
    message: string,
    readonly status = 500,
    readonly retryCount = 0,
  ) {
    super(message);
  }
}

/** What a call's answer may look at and change. */
export interface Visit {
  world: World;
  /** The member of staff whose token came with the call. */
  staff: Staff;
}

type Handler<Body, Reply> = (body: Body & { locale?: string }, visit: Visit) => Reply | Promise<Reply>;

export interface Answer {
  call: Call<never, unknown>;
  needs: string[];
  handle: Handler<never, ServerReply>;
}

/** Everything that the practice servers answer, by path. */
export class Answers {
  readonly list: Answer[] = [];

  /** Answers a call with its `data`; a body without one of the `needs` is refused. */
  on<Body, Data, Reply extends ServerReply<Data>>(
    call: Call<Body, Data, Reply>,
    needs: (keyof Body & string)[],
    handle: Handler<Body, Data>,
  ): void {
    this.whole(call, needs, async (body, visit) => {
      const data = await handle(body, visit);
      return (call.bare ? data : { status: 'SUCCESS', data }) as Reply;
    });
  }

  /** Answers a call with the whole reply, where more than `data` counts. */
  whole<Body, Data, Reply extends ServerReply<Data>>(
    call: Call<Body, Data, Reply>,
    needs: (keyof Body & string)[],
    handle: Handler<Body, Reply>,
  ): void {
    this.list.push({ call: call as never, needs, handle: handle as never });
  }
}
