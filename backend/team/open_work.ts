import dayjs from "dayjs";
import { Dignity, NoticeType } from "../../src/shared/codes.ts";
import { ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import type { Account } from "../account/world.ts";
import { Chats } from "../chat/chats.ts";
import { Listing } from "../chat/listing.ts";
import { DAY } from "../clock.ts";
import { Interviews } from "../interviews/interviews.ts";
import type { Backend } from "../kit.ts";
import { knownTo } from "../market/hiding.ts";
import { realNameOf, recruits } from "../market/membership.ts";
import { openUntil } from "../market/open_until.ts";
import { notify } from "../support/notices.ts";

/** Older chats aren't listed. */
const WAITS_FOR = 30 * DAY;
/** People in one notice. */
const MOST_NAMED = 20;

/** What ends when a recruiter leaves, and with whom: whoever decides that reads it before, the company's administrator after it. */
export class OpenWork {
  readonly posts: number;
  /** By job seeker, what they have counted on: interviews first, by their hour, then whoever waits for an answer. */
  readonly people: readonly { id: number; text: Sentence }[];
  readonly interviews: number;
  /** People who wait for an answer, besides those who have an interview ahead. */
  readonly waiting: number;

  constructor(
    private readonly backend: Backend,
    private readonly account: Account,
  ) {
    const { market } = backend.world;
    const me = { account, dignity: Dignity.recruiter, token: "" } as const;
    const isAtWork = recruits(account); // else it has ended already
    const own = isAtWork ? market.posts.peekWhere("belonger", account.id) : [];
    this.posts = own.filter((post) => openUntil(backend.world, post) > backend.clock.now()).length;

    const interviews = new Interviews(backend);
    const company = Number(account.recruiter!.corporationId);
    const ahead = (isAtWork ? interviews.of(me) : [])
      .filter((one) => one.companyId === company && interviews.isAhead(one))
      .reverse();
    const chats = new Chats(backend);
    const since = backend.clock.now() - WAITS_FOR;
    const late = (isAtWork ? new Listing(chats, me).split(false) : []).filter(({ chat }) => chat.lastAt > since);
    const planned = new Set(ahead.map(({ chatId }) => chatId));
    const others = late.filter(({ chat }) => !planned.has(chat.id) && chats.isUnanswered(chat, 1));
    // Whoever hides from the company was in touch with this one alone.
    const inTouch = [...ahead, ...others.map(({ chat }) => chat)].map(({ jobSeekerId }) => jobSeekerId);
    const known = isAtWork ? knownTo(chats.market, chats.market.readerOf(me), inTouch) : new Set();
    const waiting = others.filter(({ chat }) => known.has(chat.jobSeekerId));
    this.interviews = ahead.length;
    this.waiting = waiting.length;
    const people = [
      ...ahead.map(({ jobSeekerId: id, from, positionId }) => {
        const post = quote(market.posts.peek(positionId)?.title ?? "");
        return { id, text: say`${ours(dayjs(from).format("M月D日 HH:mm"))}的${post}面试已取消` };
      }),
      ...waiting.map(({ chat }) => ({ id: chat.jobSeekerId, text: say`正在等待答复` })),
    ];
    this.people = people.filter(({ id }) => known.has(id));
  }

  /** After it has ended, so that others can go on with these people. */
  notify(reader: Pick<Account, "id">, what: Sentence): void {
    const { account, people } = this;
    if (people.length === 0) return;
    const about = { id: account.id, name: realNameOf(account) };
    const more = people.length - MOST_NAMED;
    const rest = more > 0 ? say`（共${people.length}位，以下为前${MOST_NAMED}位）` : say``;
    const content = say`${quote(about.name)}${what}，请安排其他同事联系以下人才${rest}：`;
    notify(this.backend, reader.id, {
      type: NoticeType.system,
      title: say`请重新安排面试和沟通`,
      content,
      about,
      people: people.slice(0, MOST_NAMED),
    });
  }
}
