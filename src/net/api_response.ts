/** The result of an API operation: server refusals and transport errors are values, not exceptions. */
export class ApiResponse<T = null> {
  responseData: T | null = null;
  isSuccess = true;
  /** The request or its answer got lost: nobody knows whether the server has done what it was asked. */
  isLost = false;
  /** The server's code; 200 as well when the answer got lost. */
  code = 200;
  msg: string | null = null;
  /** What the server has added to a refusal. */
  refusalData: unknown = null;
  /** It was done by an earlier try, whose answer got lost. */
  isEarlier = false;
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
export async function granted<T>(call: ApiResponse<T> | Promise<ApiResponse<T>>): Promise<T> {
  const reply = await call;
  if (!reply.isSuccess) throw new NotGranted(reply);
  return reply.responseData as T;
}
