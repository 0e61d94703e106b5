import { Dignity, NoticeType } from "../../src/shared/codes.ts";
import { type PropKind, propKinds } from "../../src/shared/prop_kind.ts";
import { ours, quote, say } from "../../src/shared/sentence.ts";
import { DAY, day } from "../clock.ts";
import type { Backend, Caller } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import type { World } from "../world.ts";
import { KINDS, type WorksFor } from "./goods.ts";
import { give, peopleBehind } from "./owners.ts";
import type { Use } from "./world.ts";

/** In `ends`, times are compared as text: this is the last one with 13 digits. */
const END_OF_TIME = 9_999_999_999_999;

/** Longer than any card is active for a post. */
const CARDS_LAST = 60 * DAY;

/** Counts an impression; `isNew` if this person hadn't seen the post before. */
function countShown(use: Use, date: string, isNew: boolean): void {
  use.shownTo ??= { people: 0, days: {} };
  const { days } = use.shownTo;
  days[date] = (days[date] ?? 0) + 1;
  if (isNew) use.shownTo.people += 1;
}

export const endKey = (kind: PropKind, until: number) => `${kind}/${until}`;

/** Active promotions: the refreshes and cards that put a resume or a post first in lists, and their impressions. */
export class AtWork {
  private readonly data: World["props"];

  constructor(private readonly backend: Backend) {
    this.data = backend.world.props;
  }

  private get now(): number {
    return this.backend.clock.now();
  }

  isOver = ({ until, holds, left }: DeepReadonly<Use>) => this.now >= until || (holds.times > 0 && left <= 0);

  /** Somebody's active refresh. */
  refreshedBy(userId: number): Use | undefined {
    return this.data.uses
      .where("userId", userId)
      .find((one) => KINDS[one.kind].worksFor === "resume" && !this.isOver(one));
  }

  /** The job seekers whose resumes come first in recruiters' lists, and since when. */
  refreshed(): Map<number, number> {
    return new Map(this.running("resume").map(({ userId, at }) => [userId, at]));
  }

  /** The card that works for a post, or is about to: one at a time. */
  showing(positionId: number): Use | undefined {
    return this.data.uses.where("positionId", positionId).find((one) => !this.isOver(one));
  }

  /** Ends a card early. The days that are left become a new card for its owner; returns how many. */
  end(use: Use, at = this.now): number {
    const { bundleId, owner, kind, holds, from, until, left } = use;
    const days = Math.floor((until - Math.max(from, at)) / DAY);
    const rest = { days, times: left, exposure: Math.ceil((holds.exposure * days) / holds.days) };
    const { holderId } = this.data.bundles.peek(bundleId) ?? {};
    if (days > 0) give(this.backend, { owner, holderId, kind, holds: rest }, 1);
    const used = { ...holds, days: holds.days - days, exposure: holds.exposure - rest.exposure };
    if (at < from) this.data.uses.delete(use.id);
    else Object.assign(use, { until: at, ends: endKey(kind, at), holds: used });
    return days;
  }

  /** The same if somebody else has closed the post: tells whoever has paid for the card. */
  stop(use: Use): void {
    const days = this.end(use);
    if (use.positionId === null) return;
    const { title } = this.backend.world.market.posts.peek(use.positionId)!;
    const rest = days > 0 ? say`剩余${days}天已退回“我的道具”` : say`随之结束`;
    const name = ours(KINDS[use.kind].name);
    const content = say`职位${quote(title)}已停止招聘，${name}${rest}。`;
    for (const payer of peopleBehind(this.backend, use.owner))
      notify(this.backend, payer, { type: NoticeType.props, title: say`${name}已停用`, content });
  }

  /** The posts that come first in job seekers' lists, each with its card. */
  shown(): Map<number, DeepReadonly<Use>> {
    const begun = this.running("post").filter(({ from }) => from <= this.now);
    return new Map(begun.map((one) => [one.positionId!, one]));
  }

  /** Counts impressions of promoted posts, once a day for each job seeker. */
  noteShown({ account, dignity }: Caller, positionIds: readonly number[]): void {
    if (dignity !== Dignity.jobSeeker || positionIds.length === 0) return;
    const { now } = this;
    const shown = this.shown();
    for (const id of positionIds) {
      const useId = shown.get(id)?.id;
      if (!useId) continue;
      const key = `${useId}/${account.id}`;
      const last = this.data.exposed.peek(key);
      if (last && day(last.at) === day(now)) continue;
      this.data.exposed.deleteExpired("at", now - CARDS_LAST);
      this.data.exposed.set(key, { useId, seenBy: account.id, at: now });
      countShown(this.data.uses.get(useId)!, day(now), !last);
    }
  }

  private running(worksFor: WorksFor): DeepReadonly<Use>[] {
    const kinds = propKinds.filter((kind) => KINDS[kind].worksFor === worksFor);
    return kinds.flatMap((kind) =>
      this.data.uses.peekWhere("ends", endKey(kind, this.now + 1), endKey(kind, END_OF_TIME)),
    );
  }
}
