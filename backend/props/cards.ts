import dayjs from "dayjs";
import { Dignity } from "../../src/shared/codes.ts";
import type { PropKind } from "../../src/shared/prop_kind.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { spend } from "../coins/coins.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { openUntil } from "../market/open_until.ts";
import type { Post } from "../market/world.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { World } from "../world.ts";
import { AtWork, endKey } from "./at_work.ts";
import { type GOODS, KINDS, type WorksFor } from "./goods.ts";
import { areEqual, countOf, give, ownerFor, ownersFor } from "./owners.ts";
import { pairOf } from "./reached.ts";
import type { Bundle, Handing, Owner, Use } from "./world.ts";

interface Begun {
  post?: Post;
  from?: number;
}

export const paysForChats = ({ kind }: { kind: PropKind }) => KINDS[kind].worksFor === "chats";

/** The inventory of refreshes and cards: bought in bundles, given to colleagues, and used. `AtWork` knows which are active. */
export class Cards {
  readonly data: World["props"];
  readonly market: Market;
  readonly atWork: AtWork;

  constructor(readonly backend: Backend) {
    this.data = backend.world.props;
    this.atWork = new AtWork(backend);
    this.market = new Market(backend);
  }

  get now(): number {
    return this.backend.clock.now();
  }

  /** When a bundle expires; null for never. */
  keepsUntil({ id, kind, at }: DeepReadonly<Bundle>): number | null {
    const { keeps } = KINDS[kind];
    if (keeps === null) return null;
    const [first] = this.data.uses.where("bundleId", id);
    return dayjs(first?.at ?? at)
      .add(keeps + 1, "day")
      .startOf("day")
      .valueOf();
  }

  isExpired = (bundle: DeepReadonly<Bundle>) => this.now >= (this.keepsUntil(bundle) ?? Number.POSITIVE_INFINITY);

  private isFor({ dignity }: Caller, { kind }: { kind: PropKind }): boolean {
    return KINDS[kind].dignity === dignity;
  }

  bundlesOf(me: Caller): Bundle[] {
    const { bundles } = this.data;
    const owned = ownersFor(me).flatMap((owner) => bundles.where("owner", owner));
    const all = [...owned.filter(({ holderId }) => !holderId), ...bundles.where("holderId", me.account.id)];
    return all.filter((one) => one.num > 0 && this.isFor(me, one));
  }

  /** What hasn't expired. */
  unused(me: Caller): Bundle[] {
    return this.bundlesOf(me).filter((one) => !this.isExpired(one));
  }

  /** What the caller owns; for an administrator, the company's. */
  stockOf(me: Caller): Bundle[] {
    return this.unused(me).filter(({ owner, holderId }) => owner === ownerFor(me) || holderId);
  }

  /** The same, equal cards together: who becomes the administrator may have been given some before. */
  stacksOf(me: Caller): Bundle[][] {
    const stacks: Bundle[][] = [];
    for (const one of this.stockOf(me)) {
      const stack = stacks.find(([first]) => areEqual(first!, one));
      if (stack) stack.push(one);
      else stacks.push([one]);
    }
    return stacks;
  }

  /** What was used for the caller, or paid for by them or, as administrator, by their company. */
  usesOf(me: Caller): Use[] {
    const paid = ownersFor(me).flatMap((owner) => this.data.uses.where("owner", owner));
    const shown = paid.filter(({ positionId }) => positionId !== null);
    const all = [...new Set([...this.data.uses.where("userId", me.account.id), ...shown])];
    return all.filter((one) => this.isFor(me, one)).sort((a, b) => b.at - a.at || b.id - a.id);
  }

  /** Active chat cards of a recruiter, the one that expires first in front. */
  serving({ account }: Caller): Use[] {
    return this.data.uses
      .where("userId", account.id)
      .filter((one) => paysForChats(one) && !this.atWork.isOver(one))
      .sort((a, b) => a.until - b.until);
  }

  /** Buys a bundle, and with `postId` uses one of it at once. Checks come first, so that nobody recharges in vain. */
  buy(me: Caller, good: (typeof GOODS)[number] | undefined, num: number, postId?: number): Bundle {
    if (!good || !this.isFor(me, good)) return refuse("该商品已下架");
    if (num < 1 || num > 999) refuse("请选择购买数量");
    const bundle = give(this.backend, { owner: ownerFor(me), kind: good.kind, holds: good.holds }, good.num * num);
    if (postId !== undefined) this.use(me, bundle.id, bundle.kind, postId);
    spend(this.backend, me, good.currentPrice * num, "purchase", bundle.id);
    return bundle;
  }

  /** Uses one card of a bundle. */
  use(me: Caller, bundleId: number, kind: PropKind, positionId: number | null): Use {
    const { now } = this;
    const bundle = this.unused(me).find((one) => one.id === bundleId && one.kind === kind);
    if (!bundle) return refuse("该道具已使用或已过期");
    const { from = now, post } = this.begin[KINDS[kind].worksFor](me, positionId); // checks first
    const id = this.backend.nextId();
    const userId = post?.belonger ?? me.account.id;
    bundle.num -= 1;
    this.market.pushChange(userId, [userId]);
    const use = this.data.uses.set(id, {
      id,
      bundleId,
      owner: bundle.owner,
      userId,
      kind,
      holds: bundle.holds,
      ends: endKey(kind, from + bundle.holds.days * DAY),
      at: now,
      from,
      until: from + bundle.holds.days * DAY,
      left: bundle.holds.times,
      positionId: post?.id ?? null,
    });
    const closes = post ? openUntil(this.backend.world, post) : Number.POSITIVE_INFINITY;
    if (closes < use.until) this.atWork.end(use, closes);
    return use;
  }

  /** Checks whether a card can be used; returns its post, and when it starts if not now. */
  private readonly begin: Record<WorksFor, (me: Caller, positionId: number | null) => Begun> = {
    resume: ({ account }) => {
      const { homepageHideResume, hideResumeFromBoss } = account.jobSeeker!.privacy;
      if (homepageHideResume === 1 || hideResumeFromBoss === 1) refuse("您已隐藏简历，请取消隐藏后再刷新");
      if (this.atWork.refreshedBy(account.id)) refuse("您有道具正在使用");
      return {};
    },
    chats: (me) => {
      this.market.companyOf(me); // without a company one can't chat, and its days would pass unused
      return {};
    },
    post: (me, positionId) => {
      const from = dayjs(this.now).add(1, "day").startOf("day").valueOf();
      if (positionId === null) return refuse("请选择曝光职位");
      const post = this.market.postToChange(me, positionId);
      if (!this.market.isOpen(post)) refuse("该职位未在招聘中");
      const other = this.atWork.showing(post.id);
      if (other) refuse(`该职位正在使用${KINDS[other.kind].name}`);
      if (openUntil(this.backend.world, post) <= from) refuse("该职位今天截止招聘，请先延后截止招聘时间");
      return { post, from };
    },
  };

  /** Charges a chat card for a new chat. */
  reach({ account }: Caller, talentId: number, card: Use): void {
    card.left -= 1;
    const { reached } = this.data;
    const recruiterId = account.id;
    const pair = pairOf(recruiterId, talentId);
    const before = reached.peek(pair);
    // Keeps an earlier card's contact for that card's statistics.
    if (before?.useId && before.useId !== card.id) reached.set(`${pair}/${before.useId}`, before);
    reached.set(pair, { recruiterId, talentId, at: this.now, useId: card.id });
  }

  /** Gives equal cards of a company to colleagues. */
  handOut(companyId: number, stack: Bundle[], users: Handing["users"]): void {
    const { owner, kind, holds } = stack[0]!;
    for (const { userId, num } of users) give(this.backend, { owner, kind, holds, holderId: userId }, num);
    let wanted = countOf(users);
    for (const bundle of stack) {
      const taken = Math.min(bundle.num, wanted);
      bundle.num -= taken;
      wanted -= taken;
    }
    const id = this.backend.nextId();
    this.data.handings.set(id, { id, companyId, kind, holds, at: this.now, users });
  }

  /** A recruiter leaves a company: takes the company's cards back, and ends those that work for posts. Their own others stay. */
  freeFrom({ id }: Account): void {
    const servesOn = ({ positionId, owner }: Use) => positionId === null && owner === `user/${id}`;
    for (const use of this.data.uses.where("userId", id))
      if (!servesOn(use) && !this.atWork.isOver(use)) this.atWork.stop(use);
    for (const bundle of this.data.bundles.where("holderId", id)) {
      give(this.backend, { ...bundle, holderId: undefined }, bundle.num);
      this.data.bundles.delete(bundle.id);
    }
  }

  /** Prolongs a recruiter's cards by the time for which they were disabled or banned. */
  runOn({ id }: Account, since: number): void {
    for (const use of this.data.uses.where("userId", id)) {
      const waits = KINDS[use.kind].dignity === Dignity.recruiter && use.positionId === null; // posts have closed
      if (!waits || use.until <= since) continue;
      use.until += this.now - since;
      use.ends = endKey(use.kind, use.until);
    }
  }

  /** Transfers everything from one owner to another. */
  takeAlong(from: Owner, to: Owner, until = Infinity): void {
    for (const table of [this.data.bundles, this.data.uses])
      for (const one of table.where("owner", from)) if (one.at <= until) one.owner = to;
  }

  /** One of the caller's, by its id, or by that of its bundle while it is active. */
  mine(me: Caller, id: number): Use | undefined {
    const use =
      this.data.uses.get(id) ?? this.data.uses.where("bundleId", id).findLast((one) => !this.atWork.isOver(one));
    return use && (use.userId === me.account.id || ownersFor(me).includes(use.owner)) ? use : undefined;
  }
}
