import { type Context, Hono } from "hono";
import type * as apis from "../src/net/apis/all.ts";
import type { Contract } from "../src/net/operation.ts";

type CallsOf<Api> = {
  [Name in keyof Api]: Api[Name] extends (
    ...asked: never[]
  ) => Contract<infer M, infer P extends string, infer S, infer R>
    ? { method: M; path: P; sent: S; reply: R }
    : never;
}[keyof Api];
type Apis = typeof apis;
/** All that the app asks, as its API classes say. */
type Operations = { [Name in keyof Apis]: CallsOf<Apis[Name]> }[keyof Apis];

/** A route's path as the app fills it: "/chat/:id" is `/chat/${string}`. */
type Filled<P> = P extends `${infer Before}:${infer Rest}`
  ? `${Before}${string}${Rest extends `${string}/${infer After}` ? `/${Filled<After>}` : ""}`
  : P;

type OperationAt<M extends string, P extends string> = Operations extends infer O
  ? O extends { method: M; path: infer Asked; sent: unknown; reply: unknown }
    ? Filled<P> extends Asked
      ? string extends Asked
        ? never // a path that is made elsewhere
        : O
      : never
    : never
  : never;

/** What a reply has to hold for the app's record: all of its fields. */
type Wire<T> = T extends readonly (infer Entry)[]
  ? readonly Wire<Entry>[]
  : T extends { with(changes: Partial<infer Fields>): unknown; readonly mayMiss?: infer Missing }
    ? { readonly [Name in Exclude<keyof Fields, Missing>]: Wire<Fields[Name]> } & {
        readonly [Name in Extract<keyof Fields, Missing>]?: Wire<Fields[Name]>;
      }
    : T extends object
      ? { readonly [Name in keyof T]: Wire<T[Name]> }
      : T extends string
        ? unknown // some read any value as a text
        : T extends number
          ? number | string // long ids
          : T | undefined;

/** The HTTP client adds `overlap` to whatever asks for a page. */
type Keys<S> = S extends unknown ? (keyof S & string) | ("pageNum" extends keyof S ? "overlap" : never) : never;
/** The fields that the app sends to a path, for a function that reads them: `input: Input<Sent<"/post/publishPost/save">>`. */
export type Sent<P extends string> = Keys<Extract<Operations, { path: P }>["sent"]>;

// biome-ignore lint/suspicious/noExplicitAny: as Hono has it
export type Asked<P extends string, K extends string> = Context<any, P> & { readonly sends?: K };
export interface Answer<B> extends Response {
  readonly holds?: B;
}

type Handler<P extends string, O extends { sent: unknown; reply: unknown }> = (
  c: Asked<P, [O] extends [never] ? string : Keys<O["sent"]>>,
) => Reply<O> | Promise<Reply<O>>;
type Reply<O extends { reply: unknown }> = [O] extends [never] ? Response : Answer<Wire<O["reply"]>>;

/** The routes of an area. The compiler checks them by what the app sends and reads. */
export interface Api extends Omit<Hono, "get" | "post" | "put" | "delete" | "route"> {
  get<P extends string>(path: P, answer: Handler<P, OperationAt<"get", P>>): this;
  post<P extends string>(path: P, answer: Handler<P, OperationAt<"post", P>>): this;
  put<P extends string>(path: P, answer: Handler<P, OperationAt<"put", P>>): this;
  delete<P extends string>(path: P, answer: Handler<P, OperationAt<"delete", P>>): this;
  route(path: string, others: Api): this;
}
export const Api = Hono as unknown as new () => Api;
