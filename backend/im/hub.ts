import { setTimeout as pause } from "node:timers/promises";
import type { Dignity } from "../../src/shared/codes.ts";
import type { PhoneNotice } from "../../src/shared/phone_notice.ts";
import { DAY, MINUTE } from "../clock.ts";
import { report } from "../kit.ts";
import type { RateLimit } from "../rate_limits.ts";
import { newestOnly } from "../store/newest.ts";
import type { Store } from "../store/store.ts";

/**
 * A stored event for a phone: a message, the ids of messages that the other side has read, or a chat that was deleted. With its notice, for
 * one of the two roles or for both (null), it is news also for who doesn't have the app in sight.
 */
type News = (Message | { read: string[] } | { gone: number }) & Partial<Shown>;
interface Shown {
  notice: PhoneNotice;
  dignity: Dignity | null;
}
export type Message = { message: { from?: string; [field: string]: unknown } };

/** Events that phones may still have to catch up on, by number. */
export const newsTable = (store: Store) =>
  store.table<{ n: number; to: string; from: string | null; news: News }>("news", ["n", "to", "from"]);

interface Connection {
  name: string | null;
  token: string;
  /** Whether its login still stands. */
  isSignedIn: () => boolean;
  send: (said: object) => void;
  end: () => void;
}

/** Events are kept for so long, and so many for each name. Whoever misses more loads the chat's history. */
const KEPT = 7 * DAY;
const MOST_KEPT = 1_000;
/** The most that a login catches up on, in characters. */
const MOST_MISSED = 500_000;
/** A new run of the app gets the events of its start, and a call that still rings. */
const AT_START = MINUTE;
/** Events in one packet. */
const BUNDLE = 200;
/** In a name's place: a broadcast. */
export const EVERY_NAME = "*";
/** It reaches so many at once, and each of the others so many milliseconds later: their apps all ask what is new. */
const AT_ONCE = 20;
const NEXT_AFTER = 5;
/** Of one name: its devices, and connections that broke unnoticed. */
const MOST_CONNECTIONS = 20;
/** The same "chats" packet goes out once in this time, and less often after some repetitions. */
const THROTTLE = 2_000;
const SHORT_THROTTLES = 5;
const LONG_THROTTLE = 16_000;
/** In characters. */
const LONGEST_LOGIN = 1_000;
/** What a packet counts for in the rate limit besides its characters; a login reads all missed events. */
const COSTS = { word: 1_000, login: 20_000 };

/**
 * The message service: pushes events to the apps that are connected by WebSocket, and knows who is online. Events are numbered and
 * stored for a while: an app that reconnects says which one it has heard last, and gets the rest.
 *
 *     a client says                                    and hears
 *     {type: "login", name, password, token, heard}    {type: "ready", n}, or {type: "refused", msg} and the connection ends
 *                                                      {type: "news", news: [{n, message}, {n, read}, {n, gone}, …]}
 *                                                      {type: "chats", read, changed}, each a name or null
 *     {type: "ping"}                                   {type: "pong"}
 *     {type: "signal", channel, data}                  the same from the other end of a call, while it lasts
 *     {type: "taken", n}: needs no push
 *
 * `token` is the app's login, with which the connection ends. `heard` is the number of the last event, or of `ready`, in this run of
 * the app; a new run has none. Where a network blocks WebSockets, the app polls `GET /im/news?heard=…`.
 */
export class ImHub {
  /** Connections by the name that has logged in. */
  private readonly connections = new Map<string, Set<Connection>>();
  /** Presence: the account ids of everybody who is connected, by name. */
  readonly online = new Map<string, number>();
  /** Packets that were just sent, and whether to send them once more. */
  private readonly throttled = new Map<string, boolean>();
  private last: number;
  private readonly dropOld: (name: string) => void;
  /** The other end of a call, by its channel; the chats set this. */
  partnerIn: (imName: string, channel: string) => string | null = () => null;
  /** An app has taken the notice of an event: it is in sight, or has shown that by itself. `Phones` sets this. */
  onTaken: (token: string, n: number) => void = () => {};

  constructor(
    private readonly store: Store,
    private readonly kept: ReturnType<typeof newsTable>,
    private readonly limit: RateLimit,
    /** Authentication: the account's id, if the password is right and the login is good. */
    private readonly idOf: (name: string, password: string, token: string) => number | undefined,
  ) {
    this.dropOld = newestOnly(kept, "to", MOST_KEPT);
    this.last = kept.newest(1)[0]?.n ?? 0;
  }

  /** Registers a client; call the result with what it sends, and when it disconnects. */
  connect(send: (text: string) => void, end: () => void = () => {}) {
    const connection: Connection = {
      name: null,
      token: "",
      isSignedIn: () => true,
      send: (said) => send(JSON.stringify(said)),
      end,
    };
    return {
      receive: (text: string) => this.receive(connection, text),
      close: () => this.leave(connection),
    };
  }

  /** Sends an event to all devices of a name, or of `EVERY_NAME`, now or when they reconnect. Returns its number. `shown` isn't stored. */
  push(to: string, news: News, shown?: Shown): number {
    const n = this.nextNumber();
    this.kept.set(n, { n, to, from: ("message" in news && news.message.from) || null, news });
    this.dropOld(to);
    const said = { type: "news", news: [{ n, ...news, ...shown }] };
    // Never before it is stored.
    this.store.afterCommit(() => {
      if (to === EVERY_NAME) void this.sayToAll(said).catch((error) => report("broadcast", error));
      else this.say(to, said);
    });
    return n;
  }

  /**
   * Tells all devices of a name to reload: the chat with `read` has been read, or something about the person `changed` is new, who may
   * be themselves; without either, any chat may have changed. It isn't stored: who reconnects reloads anyway.
   */
  pushChats(
    imName: string,
    { read = null, changed = null }: { read?: string | null; changed?: string | null } = {},
  ): void {
    const said = { type: "chats", read, changed };
    this.store.afterCommit(() => {
      if (read === null) this.sayThrottled(this.store.runningFor, imName, said);
      else this.say(imName, said); // at once: a later one would also mark newer messages as read
    });
  }

  /** Throttles a packet by sender and receiver; after the last change it goes out once more. */
  private sayThrottled(by: number | string, imName: string, said: object, times = 1): void {
    if (this.connectionsOf(imName).size === 0) return;
    const word = JSON.stringify([by, imName, said]);
    if (this.throttled.has(word)) return void this.throttled.set(word, true);
    this.throttled.set(word, false);
    this.say(imName, said);
    setTimeout(
      () => {
        const hasChanged = this.throttled.get(word);
        this.throttled.delete(word);
        if (hasChanged) this.sayThrottled(by, imName, said, times + 1);
      },
      times > SHORT_THROTTLES ? LONG_THROTTLE : THROTTLE,
    );
  }

  /** Disconnects all devices of a name. */
  signOut(imName: string): void {
    this.store.afterCommit(() => {
      for (const connection of this.connectionsOf(imName)) this.end(connection);
    });
  }

  /** The same, and deletes the name's events. */
  async drop(imName: string): Promise<void> {
    this.signOut(imName);
    await this.store.clear(this.kept, "to", imName);
    await this.store.clear(this.kept, "from", imName);
  }

  private connectionsOf(imName: string | null): Set<Connection> {
    return this.connections.get(imName ?? "") ?? new Set();
  }

  private leave(connection: Connection): void {
    const theirs = this.connectionsOf(connection.name);
    theirs.delete(connection);
    if (theirs.size === 0) for (const known of [this.connections, this.online]) known.delete(connection.name ?? "");
    connection.name = null;
  }

  private end(connection: Connection): void {
    this.leave(connection);
    connection.end();
  }

  private say(imName: string, said: object): void {
    for (const connection of [...this.connectionsOf(imName)]) {
      if (connection.isSignedIn()) connection.send(said);
      else this.end(connection);
    }
  }

  private async sayToAll(said: object): Promise<void> {
    for (const [nth, name] of [...this.connections.keys()].entries()) {
      if (nth >= AT_ONCE) {
        await pause(NEXT_AFTER, undefined, { ref: false });
        await this.store.transaction(() => true, EVERY_NAME); // no faster than requests are answered
      }
      this.say(name, said);
    }
  }

  /** Numbers follow the time, so that they still grow after the data was deleted, and the last one, as a clock may be set back. */
  private nextNumber(): number {
    this.last = Math.max(this.last + 1, Date.now() * 1000);
    return this.last;
  }

  private receive(connection: Connection, text: string): void {
    if (!connection.isSignedIn()) return void this.end(connection);
    if (connection.name !== null) this.limit.take(connection.name, text.length + COSTS.word);
    let said: Record<string, unknown> = {};
    try {
      if (connection.name !== null || text.length <= LONGEST_LOGIN) said = Object(JSON.parse(text));
    } catch {
      // No JSON: handled as a login without a name.
    }
    if (connection.name === null) this.login(connection, said);
    else if (said.type === "ping") connection.send({ type: "pong" });
    else if (said.type === "taken") this.onTaken(connection.token, Number(said.n));
    else if (said.type === "signal" && typeof said.channel === "string")
      this.relay(connection.name, said.channel, said.data);
  }

  /** The events since the last one that was heard, and the number from which they count. */
  missedBy(name: string, heard: unknown): { n: number; news: object[] } {
    this.limit.take(name, COSTS.login);
    const now = this.nextNumber();
    const from = typeof heard === "number" ? Math.min(heard, now) : now - AT_START * 1000;
    const missed: object[] = [];
    let room = MOST_MISSED;
    const kept = [EVERY_NAME, name].flatMap((to) => this.kept.peekWhere("to", to));
    for (const { n, news } of kept.sort((a, b) => b.n - a.n)) {
      if (n <= from) break;
      room -= JSON.stringify(news).length;
      if (room < 0) break;
      missed.push({ n, ...news });
    }
    return { n: from, news: missed.reverse() };
  }

  /** Passes a call's signals (WebRTC) to the other end. They aren't stored. */
  private relay(from: string, channel: string, data: unknown): void {
    const to = this.partnerIn(from, channel);
    if (to !== null) this.say(to, { type: "signal", channel, data });
  }

  private login(connection: Connection, { type, name, password, token, heard }: Record<string, unknown>): void {
    // An app that stands open since before there was a token never comes again after a refusal. Without one it polls.
    if (type === "login" && token === undefined) return void this.end(connection);
    const isLogin =
      type === "login" && typeof name === "string" && typeof password === "string" && typeof token === "string";
    const userId = isLogin ? this.idOf(name, password, token) : undefined;
    if (!isLogin || userId === undefined) {
      connection.send({ type: "refused", msg: "消息服务登录失败" });
      connection.end();
      return;
    }
    const { n, news } = this.missedBy(name, heard);
    Object.assign(connection, { name, token });
    connection.isSignedIn = () => this.idOf(name, password, token) !== undefined;
    const theirs = this.connectionsOf(name).add(connection);
    this.connections.set(name, theirs);
    this.online.set(name, userId);
    for (const old of [...theirs].slice(0, -MOST_CONNECTIONS)) this.end(old);
    this.kept.deleteExpired("n", this.nextNumber() - KEPT * 1000);
    connection.send({ type: "ready", n });
    for (let at = 0; at < news.length; at += BUNDLE)
      connection.send({ type: "news", news: news.slice(at, at + BUNDLE) });
  }
}
