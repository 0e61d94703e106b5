import { Dignity } from "../../src/shared/codes.ts";
import { messageKinds } from "../chat/message_kinds.ts";
import type { Chat, Message } from "../chat/world.ts";
import { day } from "../clock.ts";
import type { Visit } from "../market/world.ts";
import type { World } from "../world.ts";
import { type Day, FIGURES, type Figure } from "./world.ts";

/** What to count: a company, with one recruiter and one post, or 0 for all. */
export interface Scope {
  companyId: number;
  recruiterId: number;
  positionId: number;
}

/** The first and the last day. */
export interface Period {
  from: string;
  to: string;
}

/** Older days are deleted: charts compare up to four years with the year before. */
const YEARS_BACK = 5;

/**
 * Statistics: what happened between recruiters and talents, counted by day. Each figure is a number of talents; a talent counts
 * once a day for each recruiter, however often it happened and for however many posts:
 *
 * - lookFromMe: whose resume the recruiter opened
 * - lookToMe: who opened a post of the recruiter's; the list of visitors shows the same people
 * - dzhFromMe, dzhToMe: with whom a chat began, by who wrote first
 * - gtFromMe: to whom the recruiter wrote for the first time, unasked or in answer
 * - getResume: whose attachment the recruiter received, also by a yes to an interview
 * - exchangePhone, exchangeWechat: who has exchanged it, a number also by a yes to an interview
 * - interviewInvitation, interviewAgree: who was invited, and who said yes
 */
export class DailyCounts {
  private readonly days: World["statistics"]["days"];

  constructor(private readonly world: World) {
    this.days = world.statistics.days;
  }

  /** Counts a visit to a resume, for one of the recruiter's posts, or to a post. */
  followVisit({ userId, what, at }: Visit, positionId = 0): void {
    const [kind, id] = what.split("/");
    if (kind === "talent") this.note("lookFromMe", userId, Number(id), positionId, at);
    const post = kind === "post" ? this.world.market.posts.peek(id!) : undefined;
    if (post) this.note("lookToMe", post.belonger, userId, post.id, at);
  }

  /** Counts a message; `isFirstWord` if its sender hadn't written in this chat before. */
  followMessage(chat: Chat, { id, by, time, body }: Message, isFirstWord: boolean): void {
    const note = (figure: Figure) => this.note(figure, chat.recruiterId, chat.jobSeekerId, chat.positionId ?? 0, time);
    if (id === `${chat.id}-0`) note(by === Dignity.recruiter ? "dzhFromMe" : "dzhToMe");
    if (by === Dignity.recruiter && isFirstWord) note("gtFromMe");
    // One event may have caused others.
    for (const [event, { counts }] of Object.entries(messageKinds))
      if (counts && (body.customEvent === event || chat.events[event] === time)) note(counts);
  }

  /** The record of one recruiter's day, or with 0 of the company's, to be changed. */
  private day(companyId: number, recruiterId: number, date: string): Day {
    const of = `${companyId}/${date}`;
    const key = keyOf({ of, recruiterId });
    const known = this.days.get(key);
    if (!known) this.dropOld(`${Number.parseInt(date, 10) - YEARS_BACK}`);
    return known ?? this.days.set(key, { recruiterId, of, people: {}, gone: {} });
  }

  /** Deletes up to four old records for each new one, so that no cron job is needed. */
  private dropOld(firstYear: string): void {
    const oldest = [0, 1, 2, 3].map((nth) => this.days.keyAfter("", nth));
    for (const key of oldest) if (key && key < firstYear) this.days.delete(key);
  }

  /** Counts for the recruiter's current company, also in a chat about a post that they had elsewhere before. */
  private note(figure: Figure, recruiterId: number, talentId: number, positionId: number, at: number): void {
    const { account, market } = this.world;
    const companyId = Number(account.accounts.peek(recruiterId)?.recruiter?.corporationId);
    if (!companyId || recruiterId === talentId) return;
    const isOwn = market.posts.peek(positionId)?.companyId === companyId;
    const one = this.day(companyId, recruiterId, day(at));
    const { people } = one;
    people[figure] ??= {};
    const isNew = !Object.keys(people[figure]).some((key) => talentIn(key) === String(talentId));
    if (isNew) addGone(this.day(companyId, 0, day(at)), figure); // the company's total: charts of a year read one record a day
    const who = `${isOwn ? positionId : 0}/${talentId}`;
    const before = people[figure][who];
    if (before !== undefined) {
      one.firsts ??= {};
      one.firsts[figure] = { [who]: before, ...one.firsts[figure] };
    }
    people[figure][who] = at;
  }

  /** The people behind a figure between two moments at least a day apart, with the last time on each day. */
  seen(
    figure: Figure,
    { companyId, recruiterId, positionId }: Scope,
    from: number,
    until = Number.POSITIVE_INFINITY,
  ): Seen[] {
    const last = Number.isFinite(until) ? day(until) : "9999";
    return this.days
      .peekWhere("of", `${companyId}/${day(from)}`, `${companyId}/${last}`)
      .filter((one) => one.recruiterId === recruiterId)
      .flatMap((one) =>
        keysIn(one, figure, positionId).flatMap((who) => {
          const at = lastIn(one, figure, who, from, until);
          return at === undefined ? [] : { id: Number(talentIn(who)), at };
        }),
      )
      .sort((a, b) => a.at - b.at);
  }

  /** The same for a talent: which recruiters, of any company, and for which post. */
  seenBy(figure: Figure, talentId: number, from: number, until: number): Seen[] {
    return this.days.keysWith("people", `/${talentId}"`, day(from), `${day(until)}:`).flatMap((key) => {
      const one = this.days.peek(key)!;
      const own = keysIn(one, figure).filter((who) => Number(talentIn(who)) === talentId);
      return own.flatMap((who) => {
        const at = lastIn(one, figure, who, from, until);
        return at === undefined ? [] : { id: one.recruiterId, at, positionId: Number.parseInt(who, 10) };
      });
    });
  }

  /** All days with records. */
  *dates(): Iterable<string> {
    for (let key = this.days.keyAfter(""); key; key = this.days.keyAfter(`${key.slice(0, 10)}:`))
      yield key.slice(0, 10);
  }

  /** Makes somebody anonymous on a day: the counts stay the same. */
  forget(userId: number, date: string): void {
    for (const key of this.days.keysWith("people", `/${userId}"`, date, `${date}:`)) {
      const one = this.days.get(key)!;
      for (const figure of FIGURES) {
        const talents = one.people[figure] ?? {};
        const own = Object.keys(talents).filter((who) => who.endsWith(`/${userId}`));
        for (const who of own) {
          delete talents[who];
          delete one.firsts?.[figure]?.[who];
        }
        const positionIds = own.map((who) => Number.parseInt(who, 10));
        if (own.length > 0) addGone(one, figure, positionIds);
      }
    }
  }
}

/** The date comes first, so that a search in a few days reads no others. */
function keyOf({ of, recruiterId }: Pick<Day, "of" | "recruiterId">): string {
  const [companyId, date] = of.split("/");
  return `${date}/${companyId}/${recruiterId}`;
}

/** Adds to the anonymous counts. */
function addGone({ gone }: Day, figure: Figure, positionIds: readonly number[] = []): void {
  gone[figure] ??= {};
  const counts = gone[figure];
  for (const id of new Set([0, ...positionIds])) counts[id] = (counts[id] ?? 0) + 1;
}

/** A person, and when it happened. */
export interface Seen {
  id: number;
  at: number;
  /** 0 for none. */
  positionId?: number;
}

/** The last time between two moments. A card begins or ends once on a day, so the day's first and last times are enough. */
const lastIn = ({ people, firsts }: Readonly<Day>, figure: Figure, who: string, from: number, until: number) =>
  [people[figure]![who]!, firsts?.[figure]?.[who] ?? until].find((at) => at >= from && at < until);

function keysIn({ people }: Readonly<Day>, figure: Figure, positionId = 0): string[] {
  const keys = Object.keys(people[figure] ?? {});
  return positionId === 0 ? keys : keys.filter((key) => key.startsWith(`${positionId}/`));
}

const talentIn = (key: string) => key.slice(key.indexOf("/") + 1);
