import { own } from "../kit.ts";
import type { Ledger } from "../ledger.ts";

/** What a phone is told: a message, or the ids of messages that the other side has read. */
type News = { message: object } | { read: string[] };

/** The phones on which a name is used: how far each has heard, and when it last said so. */
type Phones = Record<string, { heard: number; at: number }>;

interface Line {
  name: string | null;
  phone: string;
  send: (said: object) => void;
  end: () => void;
}

/** A phone that stays away for longer, and what waits for it, is forgotten: the history has it all. */
const KEPT = 30 * 86_400_000;
/** So many news travel together. */
const BUNDLE = 200;

/**
 * The message service. All news of a name are numbered and wait until each of its phones has acknowledged them.
 *
 *     a client says                                    and hears
 *     {type: "login", name, password, phone, heard}    {type: "ready"} or {type: "refused", msg}
 *                                                      {type: "news", news: [{n, message}, {n, read}, …]}
 *     {type: "heard", n}                               nothing
 *     {type: "ping"}                                   {type: "pong"}
 *     {type: "logout"}                                 nothing
 *
 * `phone` is the same at every login of a phone; `heard` is the number of the last news that came in this run of the app.
 */
export class ImHub {
  private readonly lines = new Set<Line>();
  private readonly phones: Ledger<Phones>;
  private last = 0;

  constructor(
    private readonly ledger: <T>(name: string) => Ledger<T>,
    private readonly isPassword: (name: string, password: string) => boolean,
  ) {
    this.phones = ledger("im-phones");
  }

  /** One connected client; the result takes what it says and its end. */
  connect(send: (text: string) => void, end: () => void = () => {}) {
    const line: Line = { name: null, phone: "", send: (said) => send(JSON.stringify(said)), end };
    this.lines.add(line);
    return {
      receive: (text: string) => this.receive(line, text),
      close: () => void this.lines.delete(line),
    };
  }

  /** Delivers a message to every phone of this name, at once or when it is back. */
  push(imName: string, message: object): void {
    this.tell(imName, { message });
  }

  /** Tells the sender that these messages have been read. */
  pushRead(imName: string, read: string[]): void {
    this.tell(imName, { read });
  }

  /** Ends every connection of a name that is gone, and forgets what waited for it. */
  drop(imName: string): void {
    for (const line of this.lines) if (line.name === imName) line.end();
    this.phones.delete(imName);
    this.waiting(imName).clear();
  }

  /** By number, the oldest first. */
  private waiting = (imName: string): Ledger<News> => this.ledger(`im-${imName}`);

  /** Numbers follow the time, so that they still grow when the data has been begun anew. */
  private nextNumber(): number {
    this.last = Math.max(this.last + 1, Date.now() * 1000);
    return this.last;
  }

  private tell(imName: string, news: News): void {
    const n = this.nextNumber();
    this.waiting(imName).set(String(n), news);
    for (const line of this.lines) if (line.name === imName) line.send({ type: "news", news: [{ n, ...news }] });
  }

  private receive(line: Line, text: string): void {
    let said: Record<string, unknown> = {};
    try {
      said = Object(JSON.parse(text));
    } catch {
      // Answered as a login without a name.
    }
    if (said.type === "ping") line.send({ type: "pong" });
    else if (line.name === null) this.login(line, said);
    else if (said.type === "heard") this.acknowledge(line.name, line.phone, typeof said.n === "number" ? said.n : 0);
    else if (said.type === "logout") this.logout(line, line.name);
  }

  private login(line: Line, { type, name, password, phone, heard }: Record<string, unknown>): void {
    const isKnown = typeof name === "string" && typeof password === "string" && this.isPassword(name, password);
    if (type !== "login" || !isKnown || typeof phone !== "string" || phone.length > 50) {
      line.send({ type: "refused", msg: "消息服务登录失败" });
      return;
    }
    Object.assign(line, { name, phone });
    line.send({ type: "ready" });

    const phones = this.phones.get(name) ?? {};
    // The first phone gets what has been waiting for it; a further one begins with what comes from now on.
    const start = Object.keys(phones).length === 0 ? 0 : this.nextNumber();
    const from = typeof heard === "number" ? heard : (own(phones, phone)?.heard ?? start);
    this.acknowledge(name, phone, from);
    const missed = [...this.waiting(name)].filter(([n]) => Number(n) > from);
    for (let at = 0; at < missed.length; at += BUNDLE) {
      const news = missed.slice(at, at + BUNDLE).map(([n, one]) => ({ n: Number(n), ...one }));
      line.send({ type: "news", news });
    }
  }

  /** What all phones have heard need not wait any longer. */
  private acknowledge(name: string, phone: string, heard: number): void {
    const now = Date.now();
    const others = Object.entries(this.phones.get(name) ?? {}).filter(
      ([id, { at }]) => id !== phone && now - at < KEPT,
    );
    const phones: Phones = { ...Object.fromEntries(others), [phone]: { heard, at: now } };
    this.phones.set(name, phones);
    const done = Math.max((now - KEPT) * 1000, Math.min(...Object.values(phones).map((one) => one.heard)));
    for (const n of this.waiting(name).keys()) {
      if (Number(n) > done) break;
      this.waiting(name).delete(n);
    }
  }

  /** Where nobody is logged in any more, news wait for the next login. */
  private logout(line: Line, name: string): void {
    const { [line.phone]: _, ...others } = this.phones.get(name) ?? {};
    if (Object.keys(others).length > 0) this.phones.set(name, others);
    else this.phones.delete(name);
    line.name = null;
  }
}
