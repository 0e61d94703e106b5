/** The result of an API operation: server refusals and transport errors are values, not exceptions. */
export class ApiResponse<T = null> {
  responseData: T | null = null;
  isSuccess = true;
  /** The request or its answer got lost: nobody knows whether the server has done what it was asked. */
  isLost = false;
  /** The server's code; 200 as well when the answer got lost. */
  code = 200;
  msg: string | null = null;
  /** The operation has shown the refusal by itself. */
  isTold = false;
}

/** A request that the server refused, or whose answer got lost; the message is for the user. */
export class NotGranted extends Error {
  constructor(readonly reply: ApiResponse<unknown>) {
    super(reply.msg ?? "");
  }
}

/** What an operation answers when it succeeds. Otherwise nothing behind it is reached, and a `Task` shows the reason. */
export async function granted<T>(call: Promise<ApiResponse<T>>): Promise<T> {
  const reply = await call;
  if (!reply.isSuccess) throw new NotGranted(reply);
  return reply.responseData as T;
}

/**
 * One thing that must not happen twice: a message, a payment, a new record. Unless the server has refused it, another try
 * first looks for what the last one may have done; `find` answers null when that is nothing.
 */
export class Once {
  private mayBeDone = false;

  async run<T>(act: () => Promise<ApiResponse<T>>, find: () => Promise<ApiResponse<T> | null>) {
    const wasMaybeDone = this.mayBeDone;
    const found = wasMaybeDone && (await find());
    if (found) return found;
    this.mayBeDone = true; // also when nobody can read the answer
    const reply = await act();
    this.mayBeDone = wasMaybeDone || reply.isSuccess || reply.isLost;
    return reply;
  }
}

/** One record that is added once to a list of the user's: another try changes what an earlier one has added after all. */
export class OnceAdded<T extends { id: number | null }> {
  private readonly once = new Once();
  /** The ids that there were before the first try, as only the server knows them for sure. */
  private known: (number | null)[] | null = null;

  constructor(private readonly list: () => Promise<readonly T[]>) {}

  async run<R>(add: () => Promise<ApiResponse<R>>, change: (id: number | null) => Promise<ApiResponse<R>>) {
    this.known ??= (await this.list()).map(({ id }) => id);
    return this.once.run(add, async () => {
      const added = (await this.list()).find(({ id }) => !this.known?.includes(id));
      return added ? change(added.id) : null;
    });
  }
}
