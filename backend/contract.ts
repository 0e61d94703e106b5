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

type OperationAt<M extends string, P extends string> = P extends unknown
  ? Operations extends infer O
    ? O extends { method: M; path: infer Asked; sent: unknown; reply: unknown }
      ? Filled<P> extends Asked
        ? O
        : never
      : never
    : never
  : never;

/** Routes that none of the app's API classes calls. */
type CalledByOthers =
  | "/pay/notify" // by the payment services
  | "/stand-in/place" // by what stands in for a phone's position
  | "/user/recruiterPersonalSettings/privacyProtectionBoss/:userId"; // with its field in the path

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
type Keys<S> = S extends readonly unknown[]
  ? NamesIn<S>
  : S extends unknown
    ? Names<S> | ("pageNum" extends keyof S ? "overlap" : never)
    : never;
/** Also of the objects within: "workTimes.startTime". */
type Names<S> = {
  [Name in keyof S & string]-?: Name | `${Name}.${NamesIn<S[Name]>}`;
}[keyof S & string];
type NamesIn<V> = V extends readonly (infer Entry)[] ? NamesIn<Entry> : V extends object ? keyof V & string : never;
/** The fields that the app sends to a path, for a function that reads them: `input: Input<Sent<"/post/publishPost/save">>`. */
export type Sent<P extends string> = Keys<Extract<Operations, { path: P }>["sent"]>;

/** What the app reads in the `data` of a path's reply, for a function that writes it. */
export type Held<P extends string> = NonNullable<
  (Wire<Extract<Operations, { path: P }>["reply"]> & { data?: unknown })["data"]
>;

// biome-ignore lint/suspicious/noExplicitAny: as Hono has it
export type Asked<P extends string, K extends string> = Context<any, P> & { readonly sends?: (key: K) => void };
export interface Answer<B> extends Response {
  readonly holds?: B;
}

type Handler<P extends string, O extends { sent: unknown; reply: unknown }> = [O] extends [never]
  ? Answering<P, string, Response> &
      (P extends CalledByOthers
        ? unknown
        : { "The app calls no such path. Is it misspelt, or is its API file missing in src/net/apis/all.ts?": P })
  : Answering<P, Keys<O["sent"]>, Answer<Wire<O["reply"]>>>;
type Answering<P extends string, K extends string, R> = (c: Asked<P, K>) => R | Promise<R>;

/** The routes of an area. The compiler checks them by what the app sends and reads. */
export interface Api extends Omit<Hono, "get" | "post" | "put" | "delete" | "route"> {
  get<P extends string>(path: P, answer: Handler<P, OperationAt<"get", P>>): this;
  post<P extends string>(path: P, answer: Handler<P, OperationAt<"post", P>>): this;
  put<P extends string>(path: P, answer: Handler<P, OperationAt<"put", P>>): this;
  delete<P extends string>(path: P, answer: Handler<P, OperationAt<"delete", P>>): this;
  route(path: string, others: Api): this;
}
export const Api = Hono as unknown as new () => Api;
