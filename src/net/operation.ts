import { anyText, type Kind, type RecordReader, readable } from "@/core/record";
import { HttpError } from "@/platform/network/transport";
import { ApiResponse } from "./api_response";
import { type Body, HttpUtils, httpEvents } from "./http_utils";

/*
 * An API operation (endpoint) is one line: method, path, parameters, and how the reply is read.
 *
 *   getInvoiceDetail: (id: number) =>
 *     get("/payment/invoiceRecord/getInvoiceRecordDetail", { id }, read(InvoiceDetailModel)),
 */

type Shape<T> = RecordReader<T> | Pick<Kind<T>, "read">;

interface Found<T> {
  value: T | null;
  /** The operation has failed, whatever the reply's code. */
  refused?: boolean;
  msg?: string;
}
/** Finds the result in a reply; `B` is what its body has to hold, for the back end. */
type Source<T, B = unknown> = ((body: Body) => Found<T>) & { readonly holds?: B };
type Holding<P extends string, T> = P extends `${infer Outer}.${infer Inner}`
  ? { [K in Outer]: Holding<Inner, T> }
  : P extends "body"
    ? T
    : { [K in P]: T };

/** The path to the result in the reply; "body" is the whole reply. */
type Place = "data" | "list" | "rows" | "body" | "data.data" | "data.list";

/**
 * What a missing value means. Without a guard it is an error.
 * - "if present": null leaves the result empty
 * - "or default": null gives an empty list or record
 * - "if not empty": an empty list or object leaves the result empty
 * - "required": null is a refusal
 * - "no more": null or empty leaves the result empty and says "没有更多数据"
 */
type Guard = "if present" | "or default" | "if not empty" | "required" | "no more";

/** With these the result can be null. */
type Empty = "if present" | "if not empty" | "no more";

interface How<P extends Place = Place, G extends Guard = Guard> {
  from?: P;
  guard?: G;
}
type Result<T, G> = [G & Empty] extends [never] ? T : T | null;
/** What the back end may send: a record's fields, or whatever else reads; with a guard also nothing. */
type Sent<S, T, G> = S extends { fromJson: unknown } ? ([G] extends [never] ? T : T | null) : unknown;

export function read<T, S, P extends Place = "data", G extends Guard = never>(
  shape: S & Shape<T>,
  how?: How<P, G>,
): Source<Result<NonNullable<T>, G>, Holding<P, Sent<S, T, G>>> {
  return source(
    (value) => one(shape, value),
    how,
    () => one(shape, {}),
  ) as Source<Result<NonNullable<T>, G>, never>;
}

export function readList<T, S, P extends Place = "data", G extends Guard = never>(
  shape: S & Shape<T>,
  how?: How<P, G>,
): Source<Result<NonNullable<T>[], G>, Holding<P, Sent<S, T[], G>>> {
  const all = (value: unknown) => {
    if (!Array.isArray(value)) throw new TypeError("The reply holds no list");
    return readable(value, (item) => one(shape, item));
  };
  return source(all, how, () => []) as Source<Result<NonNullable<T>[], G>, never>;
}

/** Any JSON, or null. */
export const raw: Source<unknown> = (body) => ({ value: body.data ?? null });
/** Any JSON object, or null. */
export const map: Source<Body> = ({ data = null }) => {
  if (typeof data !== "object" || Array.isArray(data)) throw new TypeError("The reply's data is no object");
  return { value: data as Body | null };
};
export const nothing: Source<null> = () => ({ value: null });
export const emptyMap: Source<Record<string, never>> = () => ({ value: {} });
/** The reply's data has a code of its own: 0 is success. */
export const done: Source<null> = ({ data }) => {
  const { code, msg } = (data ?? {}) as Body;
  return code === 0 ? { value: null } : { value: null, refused: true, msg: anyText.read(msg) ?? "" };
};

/** What another source finds, with a change. */
export const changed =
  <T, B>(source: Source<T, B>, change: (value: T) => T): Source<T, B> =>
  (body) => {
    const found = source(body);
    return found.value === null ? found : { ...found, value: change(found.value) };
  };

function one<T>(shape: Shape<T>, value: unknown): NonNullable<T> {
  const result = "fromJson" in shape ? shape.fromJson(value) : shape.read(value);
  if (result === null || result === undefined) throw new TypeError("The reply lacks its value");
  return result;
}

function source<T>(readValue: (value: unknown) => T, { from = "data", guard }: How = {}, empty: () => T): Source<T> {
  return (body) => {
    const value = from === "body" ? body : from.split(".").reduce<unknown>((at, key) => (at as Body)[key], body);
    const isMissing = value === null || value === undefined;
    if (guard === "no more" && (isMissing || isEmpty(value))) return { value: null, msg: "没有更多数据" };
    if (guard === "if not empty" && isEmpty(value)) return { value: null };
    if (guard === "if present" && isMissing) return { value: null };
    if (guard === "or default" && isMissing) return { value: empty() };
    if (guard === "required" && isMissing) return { value: null, refused: true };
    return { value: readValue(value) };
  };
}

const isEmpty = (value: unknown) => typeof value === "object" && value !== null && Object.keys(value).length === 0;

interface Rules {
  /** The codes that mean success; 200 by default. */
  codes?: readonly number[];
  /** The code of a reply that has none; an error by default. */
  withoutCode?: number;
  /** Shows the error message as a toast, instead of returning it. */
  toastFailure?: boolean;
}

export const toastFailure: Rules = { toastFailure: true };
/** Some operations answer a success with 0. */
export const orZero: Rules = { codes: [200, 0] };

/** Some replies may leave the code out. */
export const codeOptional: Rules = { withoutCode: 200 };

/** What a call asks and expects. By it the compiler checks the back end's route: see backend/contract.ts. */
export interface Contract<Method, Path, Sent, Reply> {
  readonly contract?: { method: Method; path: Path; sent: Sent; reply: Reply };
}
type Call<T, Method, Path, Sent, Reply> = Promise<ApiResponse<T>> & Contract<Method, Path, Sent, Reply>;

const by =
  <const M extends keyof typeof HttpUtils>(method: M) =>
  <const P extends string, S = Record<never, never>, T = null, B = unknown>(
    path: P,
    sent?: S,
    source?: Source<T, B>,
    rules?: Rules,
  ): Call<T, M, P, S, B> =>
    operate(() => HttpUtils[method](path, sent as Body), source, rules);

export const get = by("get");
export const post = by("post");
export const put = by("put");
export const del = by("delete");

/** Hands over the whole reply; what went wrong is an error. */
export const whole = <const M extends "get" | "post", const P extends string, S = Record<never, never>, R = unknown>(
  method: M,
  path: P,
  sent?: S,
): Promise<Body> & Contract<M, P, S, R> => HttpUtils[method](path, sent as Body);

/** Does something about a reply before the caller has it. */
export const after = <C extends Promise<unknown>>(call: C, act: (reply: Awaited<C>) => void) =>
  call.then((reply) => {
    act(reply as Awaited<C>);
    return reply;
  }) as C;

async function operate<T>(
  request: () => Promise<Body>,
  source: Source<T> = nothing as unknown as Source<T>,
  { codes = [200], withoutCode, toastFailure = false }: Rules = {},
): Promise<ApiResponse<T>> {
  const response = new ApiResponse<T>();
  let body: Body;
  try {
    body = await request();
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    return Object.assign(response, { isSuccess: false, isLost: true, msg: error.message });
  }
  const { code = withoutCode } = body;
  if (!Number.isInteger(code)) throw new TypeError("The reply has no code");
  response.code = code as number;
  response.isEarlier = body.isEarlier === true;
  const found = codes.includes(response.code) ? source(body) : { value: null, refused: true };
  response.responseData = found.value;
  if (found.msg) response.msg = found.msg;
  if (!found.refused) return response;
  response.isSuccess = false;
  response.refusalData = body.data;
  const msg = found.msg ?? anyText.read(body.msg);
  if (!toastFailure) response.msg = msg;
  else {
    response.isTold = true;
    httpEvents.refused(msg);
  }
  return response;
}
