import { Category, NoticeType, PostStatus, PostType } from "../../src/shared/codes.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { companiesNamed, isNumber, peopleNamed } from "../desk/named.ts";
import type { DeskAction, DeskDetails, Quote } from "../desk/sections.ts";
import type { Backend } from "../kit.ts";
import { nameOf } from "../reference/dictionaries.ts";
import { postOf } from "../reference/occupations.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { complaintOver } from "../support/penalties.ts";
import { Market, payRange } from "./market.ts";
import { doorOf } from "./serializers.ts";
import { hasUnseen, settle, withLastWords } from "./text_review.ts";
import { POST_TEXTS } from "./texts.ts";
import type { Post } from "./world.ts";

export const UNFIT = "内容不符合发布规范";

/** What a recruiter has chosen for a post, and what they have written. */
function partsOf(market: Market, post: DeepReadonly<Post>): { fact: Sentence; quotes: Quote[] } {
  const { type, monthMoney, settlementUnit, redPacket, packetMoney } = post;
  const kind = postOf(post.category)?.name;
  const months = monthMoney > 12 ? say`·${monthMoney}薪` : say``;
  const unit = type === PostType.fullTime ? say`K${months}` : nameOf(Category.settlementUnit, settlementUnit);
  const address = market.company(post.companyId).addresses.find(({ id }) => id === post.addressId);
  const facts = [
    type === PostType.fullTime ? say`全职` : say`兼职`,
    kind !== undefined && kind !== post.title && ours(kind),
    post.maximumMoney === 0 ? say`面议` : say`${ours(payRange(post))}${unit}`,
    redPacket === 1 && say`签到红包${packetMoney}元`,
    nameOf(Category.experience, post.experience),
    nameOf(Category.education, post.background),
  ];
  const quotes: Quote[] = Object.entries(POST_TEXTS).map(([key, [whose]]) => ({
    whose,
    words: post[key as keyof typeof POST_TEXTS],
  }));
  quotes.splice(1, 0, { whose: say`工作地址`, words: address && doorOf(address) }); // the order that complaints have kept
  return { fact: joined(facts, "，"), quotes };
}

/** All of it as one text, as a complaint keeps it. */
export function postInWords(market: Market, post: DeepReadonly<Post>): string {
  const { fact, quotes } = partsOf(market, post);
  return [fact, ...quotes.map(({ words }) => words)].filter(Boolean).join("\n");
}

/** Search results of each kind. */
const SHOWN = 50;

/** Moderation of posts in the admin panel. They are open before their review, unless one was refused before. */
export function addMarketDesk(backend: Backend): void {
  const market = new Market(backend);
  const { posts } = market.data;

  // Where others don't read the last edit, the operator decides on that, or with `isShown` on what they go on reading.

  const refusePost = (id: number, typed: string, seenAt: number, isShown: boolean) => {
    const post = posts.get(id)!;
    const cause = typed.replace(/[。.]$/, "") || UNFIT; // the notice goes on behind it
    const isNewer = post.awaitsReview === true && (isShown || post.updateTime !== seenAt);
    const isEdit = hasUnseen(post) && !isShown;
    const { title, belonger, writtenBy = belonger } = isEdit ? withLastWords(post) : post;
    if (isEdit) {
      post.refusedEdit = { reason: cause, by: writtenBy, at: market.now };
      market.pushPost(post);
    } else market.takeDown(post, cause);
    post.awaitsReview = isNewer; // what came meanwhile waits, unseen by others
    const what = isEdit ? say`您对职位${quote(title)}的修改` : say`您发布的职位${quote(title)}`;
    const goesOn = isEdit && market.isOpen(post) && say`职位仍按原内容继续招聘。`;
    const next = isNewer ? say`此后修改的内容将在审核通过后展示。` : say`修改后可重新发布。`;
    const content = joined([say`${what}未通过审核：${ours(cause)}。`, goesOn, next]);
    for (const id of new Set([belonger, writtenBy]))
      notify(backend, id, { type: NoticeType.system, title: say`职位审核未通过`, content });
  };

  const passPost = (id: number, isShown: boolean) => {
    const post = posts.get(id)!;
    const isWanted = (post.awaitsReview && !isShown) || !post.wasClosed;
    const wasHidden = post.status === PostStatus.REVIE_FAILD;
    const isNews = wasHidden || hasUnseen(post);
    if (!isShown) settle(post);
    if (!isNews) return;
    // Its recruiter may have left, or its deadline passed.
    const isOpen = market.isOpen(wasHidden && isWanted ? { ...post, status: PostStatus.OPEN } : post);
    if (wasHidden) post.status = isOpen ? PostStatus.OPEN : PostStatus.CLOSED;
    market.pushPost(post);
    const outcome = !isOpen ? say`可重新发布` : wasHidden ? say`现已开放招聘` : say`修改后的内容现已展示`;
    const content = say`您发布的职位${quote(post.title)}已通过审核，${outcome}。`;
    notify(backend, post.belonger, { type: NoticeType.system, title: say`职位审核通过`, content });
  };

  const fields = ["id", "belonger", "status", "title", "awaitsReview"] as const;
  type Found = Pick<Post, (typeof fields)[number]>;

  /** The posts of a company or of somebody; whoever calls about one has had it refused. */
  const postsOf = (sought: string): Found[] => {
    const isRefused = ({ status }: Found) => Number(status === PostStatus.REVIE_FAILD);
    return [
      ...peopleNamed(backend, sought).flatMap(({ id }) => posts.pickWhere(fields, "belonger", id)),
      ...companiesNamed(backend, sought).flatMap(({ id }) => posts.pickWhere(fields, "companyId", id)),
    ].sort((a, b) => isRefused(b) - isRefused(a) || b.id - a.id);
  };

  /** Search, also for posts that were approved or refused: by whose they are, by their title, or by both: 恒腾 服务员. */
  const find = (sought: string): Pick<Post, "id" | "belonger" | "awaitsReview">[] => {
    const titled = isNumber(sought) ? [] : posts.newest(SHOWN, "title", sought);
    const both = [...new Set(sought.split(/\s+/))].flatMap((word, at, words) => {
      const others = words.toSpliced(at, 1);
      return others.length > 0 ? postsOf(word).filter(({ title }) => others.every((one) => title.includes(one))) : [];
    });
    return [...new Map([...postsOf(sought), ...titled, ...both].map((one) => [one.id, one])).values()];
  };

  const detailsOf = (id: number, isShown: boolean): DeskDetails => {
    const stored = posts.peek(id)!;
    const post = isShown ? stored : withLastWords(stored);
    const awaitsReview = !isShown && stored.awaitsReview === true;
    const isDown = post.status === PostStatus.REVIE_FAILD;
    const isEdit = !isShown && hasUnseen(stored);
    const isRefused = isDown || (isEdit && !awaitsReview);
    const running = market.isOpen(post) ? say`招聘中` : say`已关闭`;
    const state = isEdit ? say`修改未通过审核` : isDown ? say`未通过审核` : running;
    const isReported = complaintOver(backend, post) !== undefined;
    const way = isReported ? say`（可在“已处理的举报”中重新处理）` : say``;
    const { fact, quotes } = partsOf(market, post);
    const pass = { label: "通过", run: () => passPost(id, isShown) };
    const turnDown: DeskAction = {
      label: "驳回",
      hint: UNFIT,
      restsOn: awaitsReview,
      run: (cause, _, seenAt = post.updateTime) => refusePost(id, cause, seenAt, isShown),
    };
    return {
      at: post.updateTime,
      title: joined([quote(post.title), quote(market.company(post.companyId).name), !awaitsReview && state], " · "),
      facts: [
        isDown && !!post.refusedFor && say`未通过的原因：${ours(post.refusedFor)}${way}`,
        isEdit && !!post.refusedEdit && say`修改未通过的原因：${ours(post.refusedEdit.reason)}`,
        fact,
      ],
      quotes,
      actions: [
        ...(awaitsReview || (isRefused && !isReported) ? [pass] : []),
        ...(awaitsReview || !isRefused ? [turnDown] : []),
      ],
    };
  };

  const waiting = () => posts.pickWhere(["id", "belonger", "awaitsReview"], "awaitsReview", true);
  backend.desk.push({
    id: "posts",
    title: "职位审核",
    empty: "没有等待审核的职位",
    seeks: "职位、公司、手机号或姓名",
    entries(sought = "") {
      // A search finds both: the edit, and the post that goes on without it.
      const edited = new Set(sought ? posts.pickWhere(["id"], "review.isShown", false).map(({ id }) => id) : []);
      return (sought ? find(sought) : waiting()).flatMap(({ id, belonger: by, awaitsReview }) => {
        const last = { id: String(id), by, waits: Boolean(awaitsReview), read: () => detailsOf(id, false) };
        const shown = { id: `${id}-shown`, by, waits: false, read: () => detailsOf(id, true) };
        return edited.has(id) ? [last, shown] : [last];
      });
    },
  });
}
