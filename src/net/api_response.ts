/** The result of an operation. Refusals and lost answers are values, not exceptions; `granted` throws them. */
export class ApiResponse<T = null> {
  responseData: T | null = null;
  isSuccess = true;
  /** No answer: the server may have done it or not. */
  isLost = false;
  /** The server's code; also 200 when `isLost`. */
  code = 200;
  msg: string | null = null;
  /** The data of a refusal. */
  refusalData: unknown = null;
  /** An earlier attempt has done it, whose answer got lost. */
  isEarlier = false;
  /** The user has already seen the error message. */
  isTold = false;
}

/** Thrown by `granted`. The message is for the user. */
export class NotGranted extends Error {
  constructor(readonly reply: ApiResponse<unknown>) {
    super(reply.msg ?? "");
  }
}

/** Unwraps the reply's data, or throws: `await granted(UserApi.…)`. A `Task` shows the error. */
export async function granted<T>(call: ApiResponse<T> | Promise<ApiResponse<T>>): Promise<T> {
  const reply = await call;
  if (!reply.isSuccess) throw new NotGranted(reply);
  return reply.responseData as T;
}
