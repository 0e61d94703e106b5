import { DAY, MINUTE } from "../clock.ts";
import type { RateLimit } from "../rate_limits.ts";
import { newestOnly } from "../store/newest.ts";
import type { Store } from "../store/store.ts";

/** What a phone is told: a message, the ids of messages that the other side has read, or a chat that is no longer there. */
type News = { message: { from?: string } } | { read: string[] } | { gone: number };

/** By number. */
export const newsTable = (store: Store) =>
  store.table<{ n: number; to: string; from: string | null; news: News }>("news", ["n", "to", "from"]);

interface Line {
  name: string | null;
  send: (said: object) => void;
  end: () => void;
}

/** Whoever stays away for longer, or is told more, misses news; the history has it all. */
const KEPT = 7 * DAY;
const MOST_KEPT = 1_000;
/** In characters. */
const MOST_MISSED = 500_000;
/** What came while the app started, and a call that still rings. */
const AT_START = MINUTE;
/** So many news travel together. */
const BUNDLE = 200;
/** In a name's place, for news that all names hear. No name of ours is so short. */
const EVERYBODY = "*";
/** Of one name: its phones, and lines that broke unnoticed. */
const MOST_LINES = 20;
/** Who has been told to look again hears the same only so much later, and still less often once it goes on and on. */
const AGAIN_AFTER = 2_000;
const PATIENT_TIMES = 5;
const AT_LAST_AFTER = 16_000;
/** Whoever sends more has no login in it. */
const LONGEST_LOGIN = 1_000;
/** What a word costs besides its characters. A login looks through all that was missed. */
const COSTS = { word: 1_000, login: 20_000 };

/**
 * The message service. All news of a name are numbered and kept for a while; who comes back says how far they have heard.
 *
 *     a client says                             and hears
 *     {type: "login", name, password, heard}    {type: "ready", n}, or {type: "refused", msg} and the line ends
 *                                               {type: "news", news: [{n, message}, {n, read}, {n, gone}, …]}
 *                                               {type: "chats", read, changed}, each a name or null
 *     {type: "ping"}                            {type: "pong"}
 *     {type: "signal", channel, data}           the same from the other end of a call, while it lasts
 *
 * `heard` is the number of the last news, or of `ready`, that came in this run of the app; a new run has none. Where a network lets
 * no line through, `GET /im/news?heard=…` answers what has come since.
 */
export class ImHub {
  /** By the name that has logged in on them. */
  private readonly lines = new Map<string, Set<Line>>();
  /** Who has the app open: the ids of their accounts, by these names. */
  readonly present = new Map<string, number>();
  /** What somebody has just been told to look at, and whether it has changed since. */
  private readonly told = new Map<string, boolean>();
  private last = 0;
  private readonly dropOld: (name: string) => void;
  /** Who is at the other end of a call, by its channel; the chats know. */
  partnerIn: (imName: string, channel: string) => string | null = () => null;

  constructor(
    private readonly store: Store,
    private readonly kept: ReturnType<typeof newsTable>,
    private readonly measure: RateLimit,
    /** Whose account it is, if that is its password. */
    private readonly idOf: (name: string, password: string) => number | undefined,
  ) {
    this.dropOld = newestOnly(kept, "to", MOST_KEPT);
  }

  /** One connected client; the result takes what it says and its end. */
  connect(send: (text: string) => void, end: () => void = () => {}) {
    const line: Line = { name: null, send: (said) => send(JSON.stringify(said)), end };
    return {
      receive: (text: string) => this.receive(line, text),
      close: () => this.leave(line),
    };
  }

  /** Delivers a message to everybody who is logged in under this name, at once or when their line is back. */
  push(imName: string, message: object): void {
    this.tell(imName, { message });
  }

  /** The same for everybody there is. It is kept once. */
  pushToAll(message: object): void {
    this.tell(EVERYBODY, { message });
  }

  /** Tells the sender that these messages have been read. */
  pushRead(imName: string, read: string[]): void {
    this.tell(imName, { read });
  }

  /** Tells everybody who is logged in under this name that this chat has been deleted, by them or with the other side. */
  pushGone(imName: string, gone: number): void {
    this.tell(imName, { gone });
  }

  /**
   * Tells everybody who is logged in under this name that their own chats have changed: the one with `read` has been read, or
   * any; something about `changed`, who may be themselves, is no longer what it was. Who comes back looks for themselves.
   */
  pushChats(
    imName: string,
    { read = null, changed = null }: { read?: string | null; changed?: string | null } = {},
  ): void {
    const said = { type: "chats", read, changed };
    this.store.afterCommit(() => {
      if (read === null) this.tellSeldom(this.store.runningFor, imName, said);
      else this.say(imName, said); // later, what has come meanwhile would count as read
    });
  }

  /** Whoever changes something all the time keeps no phone busy: it looks now and then, and once more after the last change. */
  private tellSeldom(by: number | string, imName: string, said: object, times = 1): void {
    if (this.linesOf(imName).size === 0) return;
    const word = JSON.stringify([by, imName, said]);
    if (this.told.has(word)) return void this.told.set(word, true);
    this.told.set(word, false);
    this.say(imName, said);
    setTimeout(
      () => {
        const hasChanged = this.told.get(word);
        this.told.delete(word);
        if (hasChanged) this.tellSeldom(by, imName, said, times + 1);
      },
      times > PATIENT_TIMES ? AT_LAST_AFTER : AGAIN_AFTER,
    );
  }

  /** Ends every connection of a name. */
  signOut(imName: string): void {
    this.store.afterCommit(() => {
      for (const line of this.linesOf(imName)) this.end(line);
    });
  }

  /** The same for one that is gone, and forgets what it has said and been told. */
  async drop(imName: string): Promise<void> {
    this.signOut(imName);
    await this.store.clear(this.kept, "to", imName);
    await this.store.clear(this.kept, "from", imName);
  }

  private linesOf(imName: string | null): Set<Line> {
    return this.lines.get(imName ?? "") ?? new Set();
  }

  private leave(line: Line): void {
    const theirs = this.linesOf(line.name);
    theirs.delete(line);
    if (theirs.size === 0) for (const known of [this.lines, this.present]) known.delete(line.name ?? "");
    line.name = null;
  }

  private end(line: Line): void {
    this.leave(line);
    line.end();
  }

  private say(imName: string, said: object): void {
    const named = imName === EVERYBODY ? [...this.lines.values()] : [this.linesOf(imName)];
    for (const lines of named) for (const line of lines) line.send(said);
  }

  /** Numbers follow the time, so that they still grow when the data has been begun anew. */
  private nextNumber(): number {
    this.last = Math.max(this.last + 1, Date.now() * 1000);
    return this.last;
  }

  private tell(to: string, news: News): void {
    const n = this.nextNumber();
    this.kept.set(n, { n, to, from: ("message" in news && news.message.from) || null, news });
    this.dropOld(to);
    this.store.afterCommit(() => this.say(to, { type: "news", news: [{ n, ...news }] })); // what somebody hears is stored by then
  }

  private receive(line: Line, text: string): void {
    if (line.name !== null) this.measure.take(line.name, text.length + COSTS.word);
    let said: Record<string, unknown> = {};
    try {
      if (line.name !== null || text.length <= LONGEST_LOGIN) said = Object(JSON.parse(text));
    } catch {
      // Answered as a login without a name.
    }
    if (line.name === null) this.login(line, said);
    else if (said.type === "ping") line.send({ type: "pong" });
    else if (said.type === "signal") this.relay(line.name, String(said.channel), said.data);
  }

  /** What a name has missed since the news that it has heard last, and where that began. */
  missedBy(name: string, heard: unknown): { n: number; news: object[] } {
    this.measure.take(name, COSTS.login);
    const now = this.nextNumber();
    const from = typeof heard === "number" ? Math.min(heard, now) : now - AT_START * 1000;
    const missed: object[] = [];
    let room = MOST_MISSED;
    const kept = [EVERYBODY, name].flatMap((to) => this.kept.peekWhere("to", to));
    for (const { n, news } of kept.sort((a, b) => b.n - a.n)) {
      if (n <= from) break;
      room -= JSON.stringify(news).length;
      if (room < 0) break;
      missed.push({ n, ...news });
    }
    return { n: from, news: missed.reverse() };
  }

  /** Signals are worth nothing later: they are not kept. */
  private relay(from: string, channel: string, data: unknown): void {
    const to = this.partnerIn(from, channel);
    if (to !== null) this.say(to, { type: "signal", channel, data });
  }

  private login(line: Line, { type, name, password, heard }: Record<string, unknown>): void {
    const isLogin = type === "login" && typeof name === "string" && typeof password === "string";
    const userId = isLogin ? this.idOf(name, password) : undefined;
    if (!isLogin || userId === undefined) {
      line.send({ type: "refused", msg: "消息服务登录失败" });
      line.end();
      return;
    }
    const { n, news } = this.missedBy(name, heard);
    line.name = name;
    const theirs = this.linesOf(name).add(line);
    this.lines.set(name, theirs);
    this.present.set(name, userId);
    for (const old of [...theirs].slice(0, -MOST_LINES)) this.end(old);
    this.kept.deleteExpired("n", this.nextNumber() - KEPT * 1000);
    line.send({ type: "ready", n });
    for (let at = 0; at < news.length; at += BUNDLE) line.send({ type: "news", news: news.slice(at, at + BUNDLE) });
  }
}
