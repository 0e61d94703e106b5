import dayjs from "dayjs";
import { cardKinds, type PropKind } from "../../src/common/prop_kind.ts";
import { DAY, day } from "../clock.ts";
import { ownerFor, ownersFor, spend } from "../coins/coins.ts";
import type { Owner } from "../coins/world.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import type { World } from "../world.ts";
import { GOODS } from "./goods.ts";
import { pairOf } from "./reached.ts";
import type { Bundle, Handing, Holds, Use } from "./world.ts";

/** Days within which refreshes have to be put to use; cards keep. */
const REFRESHES_KEEP = 365;

/** What each role deals with. */
const KINDS: Record<number, readonly PropKind[]> = { 1: ["REFRESH"], 2: cardKinds };

/** The last moment that is written with as many digits as all others. */
const END_OF_TIME = 9_999_999_999_999;

export const endKey = (kind: PropKind, until: number) => `${kind}/${until}`;

/** Refreshes and cards: who owns them, and which of them are at work. */
export class Cards {
  readonly data: World["props"];
  readonly market: Market;

  constructor(readonly backend: Backend) {
    this.data = backend.world.props;
    this.market = new Market(backend);
  }

  get now(): number {
    return this.backend.clock.now();
  }

  isOver = ({ until, kind, left }: Readonly<Use>) => this.now >= until || (kind === "CHAT" && left <= 0);

  /** Until when a bundle has to be put to use; null when it keeps. */
  keepsUntil = ({ kind, at }: Readonly<Bundle>) =>
    kind === "REFRESH"
      ? dayjs(at)
          .add(REFRESHES_KEEP + 1, "day")
          .startOf("day")
          .valueOf()
      : null;

  isExpired = (bundle: Readonly<Bundle>) => this.now >= (this.keepsUntil(bundle) ?? Number.POSITIVE_INFINITY);

  private isFor({ dignity }: Caller, { kind }: { kind: PropKind }): boolean {
    return KINDS[dignity]!.includes(kind);
  }

  bundlesOf(me: Caller): Bundle[] {
    const all = ownersFor(me).flatMap((owner) => this.data.bundles.where("owner", owner));
    return all.filter((one) => one.num > 0 && this.isFor(me, one));
  }

  /** What can still be put to use. */
  unused(me: Caller): Bundle[] {
    return this.bundlesOf(me).filter((one) => !this.isExpired(one));
  }

  /** What serves somebody, and what else shows the posts of their company, whose administrator they are. */
  usesOf(me: Caller): Use[] {
    const ofCompany = this.data.uses.where("owner", ownerFor(me)).filter(({ kind }) => kind === "EXPOSURE");
    const all = [...new Set([...this.data.uses.where("userId", me.account.id), ...ofCompany])];
    return all.filter((one) => this.isFor(me, one)).sort((a, b) => b.at - a.at || b.id - a.id);
  }

  /** Chat cards with which somebody can begin a chat; what ends first is spent first. */
  serving({ account }: Caller): Use[] {
    const owners: Owner[] = [`user/${account.id}`, `company/${Number(account.recruiter?.corporationId)}`];
    return this.data.uses
      .where("userId", account.id)
      .filter((one) => one.kind === "CHAT" && owners.includes(one.owner) && !this.isOver(one))
      .sort((a, b) => a.until - b.until);
  }

  give(owner: Owner, kind: PropKind, holds: Holds, num: number, at = this.now): Bundle {
    const id = this.backend.nextId();
    return this.data.bundles.set(id, { id, owner, kind, holds, num, at });
  }

  buy(me: Caller, goodId: number, num: number): Bundle {
    const good = GOODS.find(({ id }) => id === goodId);
    if (!good || !this.isFor(me, good)) return refuse("该商品已下架");
    if (num < 1 || num > 999) refuse("请选择购买数量");
    const bundle = this.give(ownerFor(me), good.kind, good.holds, good.num * num);
    spend(this.backend, me, good.currentPrice * num, "purchase", bundle.id);
    return bundle;
  }

  /** Puts one card of a bundle to use. */
  use(me: Caller, bundleId: number, kind: PropKind, positionId: number | null): Use {
    const { now } = this;
    const bundle = this.unused(me).find((one) => one.id === bundleId && one.kind === kind);
    if (!bundle) return refuse("该道具已使用或已过期");
    if (kind === "REFRESH") this.mustBeShown(me);
    if (kind === "CHAT") this.market.companyOf(me); // without one nobody begins a chat, and its days would run out
    const showsPost = kind === "EXPOSURE" ? this.postToShow(me, positionId) : null; // before anything changes
    const id = this.backend.nextId();
    const from = kind === "EXPOSURE" ? dayjs(now).add(1, "day").startOf("day").valueOf() : now;
    bundle.num -= 1;
    return this.data.uses.set(id, {
      id,
      bundleId,
      owner: bundle.owner,
      userId: me.account.id,
      kind,
      holds: bundle.holds,
      ends: endKey(kind, from + bundle.holds.days * DAY),
      at: now,
      from,
      until: from + bundle.holds.days * DAY,
      left: bundle.holds.times,
      positionId: showsPost,
    });
  }

  private mustBeShown({ account }: Caller): void {
    const { homepageHideResume, hideResumeFromBoss } = account.jobSeeker!.privacy;
    if (homepageHideResume === 1 || hideResumeFromBoss === 1) refuse("您已隐藏简历，请取消隐藏后再刷新");
    if (this.refreshedBy(account.id)) refuse("您有道具正在使用");
  }

  private postToShow(me: Caller, positionId: number | null): number {
    if (positionId === null) return refuse("请选择曝光职位");
    const post = this.market.postToChange(me, positionId);
    if (!this.market.isOpen(post)) refuse("该职位未在招聘中");
    if (this.showing(post.id)) refuse("该职位正在使用曝光卡");
    return post.id;
  }

  /** The refresh that is at work for somebody. */
  refreshedBy(userId: number): Use | undefined {
    return this.data.uses.where("userId", userId).find((one) => one.kind === "REFRESH" && !this.isOver(one));
  }

  /** Whose resumes recruiters see first now, and since when. */
  refreshed(): Map<number, number> {
    return new Map(this.running("REFRESH").map(({ userId, at }) => [userId, at]));
  }

  /** The exposure card that works for a post, or will. */
  showing(positionId: number): Use | undefined {
    return this.data.uses.where("positionId", positionId).find((one) => !this.isOver(one));
  }

  /** The posts that job seekers see first now, each with its card. */
  shown(): Map<number, Use> {
    const begun = this.running("EXPOSURE").filter(({ from }) => from <= this.now);
    return new Map(begun.map((one) => [one.positionId!, one]));
  }

  /** A job seeker has these posts before them: it counts for the cards that show them, once a day. */
  noteShown(me: Caller, positionIds: readonly number[]): void {
    if (me.dignity === 1 && positionIds.length > 0) this.noteExposed(me, positionIds, this.shown());
  }

  /** The same for a recruiter, and the resumes that are refreshed. */
  noteFound(me: Caller, talentIds: readonly number[]): void {
    this.noteExposed(me, talentIds, new Map(this.running("REFRESH").map((one) => [one.userId, one])));
  }

  private noteExposed({ account }: Caller, ids: readonly number[], working: ReadonlyMap<number, Use>): void {
    const { now } = this;
    for (const id of ids) {
      const useId = working.get(id)?.id;
      const key = `${useId}/${account.id}/${day(now)}`;
      if (useId && !this.data.exposed.has(key)) this.data.exposed.set(key, { useId, seenBy: account.id, at: now });
    }
  }

  private running(kind: PropKind): Use[] {
    return this.data.uses.where("ends", endKey(kind, this.now + 1), endKey(kind, END_OF_TIME));
  }

  /** Pays with a chat card for writing to a talent; whoever has done so, or talks with them, pays no more. */
  reach({ account }: Caller, talentId: number, card: Use): void {
    card.left -= 1;
    const recruiterId = account.id;
    this.data.reached.set(pairOf(recruiterId, talentId), { recruiterId, talentId, at: this.now, useId: card.id });
  }

  /** An administrator gives cards of a company to colleagues. */
  handOut(companyId: number, bundle: Bundle, users: Handing["users"]): void {
    const { kind, holds } = bundle;
    for (const { userId, num } of users) {
      bundle.num -= num;
      this.give(`user/${userId}`, kind, holds, num);
    }
    const id = this.backend.nextId();
    this.data.handings.set(id, { id, companyId, kind, holds, at: this.now, users });
  }

  /** One of the caller's, by its own id, or by that of its bundle while it is at work. */
  mine(me: Caller, id: number): Use | undefined {
    const use = this.data.uses.get(id) ?? this.data.uses.where("bundleId", id).findLast((one) => !this.isOver(one));
    return use && (use.userId === me.account.id || use.owner === ownerFor(me)) ? use : undefined;
  }
}
