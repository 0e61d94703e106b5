import type { Context } from "hono";
import type { Account } from "./account/world.ts";
import { type Clock, DAY, HOUR, MINUTE } from "./clock.ts";
import { refuse } from "./kit.ts";

/** Counters in memory. */
const MOST_KNOWN = 50_000;

/**
 * A rate limit for each account, phone number or address, by a fixed window in memory. The limits lie far above what people do: they
 * only stop programs.
 */
export class RateLimit {
  /** The oldest window first. */
  private readonly known = new Map<number | string, { since: number; amount: number; things?: Set<number> }>();

  constructor(
    private readonly clock: Clock,
    private readonly most: number,
    private readonly lasts: number,
    /** A second limit over a longer window. */
    private readonly longer?: RateLimit,
    /** Begins the error message. */
    private readonly much = "操作过于频繁",
  ) {}

  /** Counts a request, or refuses it and says when to retry. An unknown address has no limit. */
  take(who: number | string | undefined, amount = 1): void {
    if (who === undefined) return;
    const { clock, known, lasts } = this;
    for (const [one, { since }] of known) {
      if (clock.age(since) < lasts && known.size < MOST_KNOWN) break;
      known.delete(one);
    }
    let mine = known.get(who);
    if (!mine || clock.age(mine.since) >= lasts) {
      mine = { since: clock.now(), amount: 0 };
      known.delete(who); // moves it to the end
      known.set(who, mine);
    }
    if (mine.amount + amount > this.most) refuse(`${this.much}，请${waitInWords(lasts - clock.age(mine.since))}后再试`);
    this.longer?.take(who, amount);
    mine.amount += amount;
  }

  /** Counts each thing once: whoever comes back to it takes no more. */
  takeEach(who: number | string, things: readonly number[]): void {
    const before = this.known.get(who);
    const taken = before && this.clock.age(before.since) < this.lasts ? before.things : undefined;
    const others = things.filter((thing) => !taken?.has(thing));
    this.take(who, others.length);
    const mine = this.known.get(who)!;
    mine.things ??= new Set();
    for (const thing of others) mine.things.add(thing);
  }

  /** Refuses if the limit is reached, without counting. */
  check(who: number | string): void {
    const mine = this.known.get(who);
    if (mine && mine.amount >= this.most && this.clock.age(mine.since) < this.lasts) this.take(who);
  }

  /** Counts too, but returns false in place of an error. */
  grants(who: number | string): boolean {
    try {
      this.take(who);
      return true;
    } catch {
      return false;
    }
  }

  /** What was counted didn't happen. */
  giveBack(who: number | string | undefined): void {
    const mine = who === undefined ? undefined : this.known.get(who);
    if (mine && mine.amount > 0) mine.amount--;
    this.longer?.giveBack(who);
  }

  /** Resets the counter. */
  forget(who: number | string): void {
    this.known.delete(who);
    this.longer?.forget(who);
  }
}

/** By what somebody is counted: the phone number, as a new account gets no new quota, or else the id. */
export const countedAs = ({ phone, id }: Pick<Account, "phone" | "id">): string => phone || `${id}`;

/** What fills the disk or reaches strangers is counted by `countedAs`. */
export const rateLimits = (clock: Clock) => ({
  /**
   * Text messages that an address, or an account, has sent. Many people share an address: the wait for all of them is short, but
   * for what no crowd needs in a day.
   */
  texts: new RateLimit(clock, 500, 10 * MINUTE, new RateLimit(clock, 10_000, DAY)),
  /** Text messages with codes that an address has sent to one number: others may still ask for some. */
  textsFromOne: new RateLimit(clock, 8, HOUR, new RateLimit(clock, 16, DAY)),
  /** Text messages with codes to one number, of which none has been used. */
  textsTo: new RateLimit(clock, 20, HOUR, new RateLimit(clock, 100, DAY)),
  /** New posts of a phone number. */
  posts: new RateLimit(clock, 50, DAY, undefined, "您今天发布的职位已达上限"),
  /** What else a phone number does. Each thing has a counter of its own: the key says which, as in `orders 13803160001`. */
  records: new RateLimit(clock, 300, DAY),
  /** Files that a phone number has sent, and their bytes. */
  files: new RateLimit(clock, 1_000, DAY),
  bytes: new RateLimit(clock, 1_000 * 1024 * 1024, DAY),
  /** Posts that an account looks at, and whose recruiters learn of it. */
  looks: new RateLimit(clock, 300, DAY),
  /** Talents whom lists show to a recruiter, by their id. */
  talents: new RateLimit(clock, 1_000, DAY, undefined, "浏览人才已达上限"),
  /** Resumes that a recruiter reads, but for those of people they know. */
  resumes: new RateLimit(clock, 300, DAY, undefined, "查看新人才已达上限"),
  /** Calls to one person. */
  calls: new RateLimit(clock, 10, HOUR, undefined, "拨打过于频繁"),
  /** Invitations into a company by text message to one number, those of all companies, and requests to be let in of one account. */
  invitations: new RateLimit(clock, 2, DAY, undefined, "向该手机号发送的邀请过多"),
  invitationsOfAll: new RateLimit(clock, 10, DAY, undefined, "该手机号收到的邀请过多"),
  requests: new RateLimit(clock, 20, DAY),
  /** People with whom a phone number begins to talk: it outlives the account. */
  talks: new RateLimit(clock, 200, DAY, undefined, "您新沟通的人数已达一天的上限"),
  /** What a phone number writes to others, in characters and what each message costs besides: some 8,000 short ones. */
  messages: new RateLimit(clock, 5_000_000, DAY),
  /** What an account says to the message service, in characters and what each word costs besides. */
  words: new RateLimit(clock, 1_000_000, MINUTE),
});

export function waitInWords(wait: number): string {
  const minutes = Math.ceil(wait / MINUTE);
  return minutes < 60 ? `${minutes}分钟` : `${Math.ceil(minutes / 60)}小时`;
}

/** The server puts the client's IP address into this header, and drops what the client wrote there. */
export const ADDRESS = "Client-Address";

export function addressOf(c: Context): string | undefined {
  return c.req.header(ADDRESS) || undefined;
}
