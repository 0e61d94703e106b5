import { NoticeType, PostStatus } from "../../src/shared/codes.ts";
import { say } from "../../src/shared/sentence.ts";
import { DAY } from "../clock.ts";
import type { Backend } from "../kit.ts";
import { notify } from "../support/notices.ts";
import { Market } from "./market.ts";

/** A post pauses once its recruiter hasn't been here for so long, and nobody has opened or changed it either. */
const PAUSES_AFTER = 60 * DAY;
/** So long before they are told. */
const TOLD_BEFORE = 7 * DAY;

const AWAY = `SELECT DISTINCT owner FROM recruiters CROSS JOIN open_posts ON owner = recruiters.id
  WHERE last_seen <= :since AND until > :now`;

/** Pauses posts that nobody watches, and tells their recruiters before. Others have their turns meanwhile. */
export async function pauseUnwatched(backend: Backend): Promise<void> {
  const { store } = backend;
  const market = new Market(backend);
  const { now } = market;
  await store.transaction(async () => {
    const since = now - PAUSES_AFTER + TOLD_BEFORE;
    for (const { owner } of store.select<{ owner: number }>(AWAY, { since, now })) {
      pausePostsOf(market, owner, now);
      await store.yieldLock();
    }
    return true;
  }, "posts");
}

function pausePostsOf(market: Market, owner: number, now: number): void {
  const { posts } = market.data;
  const { lastSeen = now, recruiter } = market.account(owner)!;
  const unwatchedFor = (time: number) =>
    posts
      .peekWhere("belonger", owner)
      .filter((post) => now - Math.max(lastSeen, post.updateTime) >= time && market.isOpen(post));
  const toldAt = recruiter?.toldOfPause ?? 0;
  if (toldAt <= lastSeen) {
    const { length } = unwatchedFor(PAUSES_AFTER - TOLD_BEFORE);
    if (length > 0) tell(market.backend, owner, length, Math.floor((now - lastSeen) / DAY));
  } else if (now - toldAt >= TOLD_BEFORE)
    for (const { id } of unwatchedFor(PAUSES_AFTER))
      market.pushPost(Object.assign(posts.get(id)!, { status: PostStatus.CLOSED, isPaused: true }));
}

function tell(backend: Backend, owner: number, posts: number, days: number): void {
  backend.world.account.accounts.get(owner)!.recruiter!.toldOfPause = backend.clock.now();
  const content = say`您已${days}天未上线。7天内打开应用，您的${posts}个职位将继续招聘；否则将暂停招聘，以免求职者空等。`;
  notify(backend, owner, { type: NoticeType.system, title: say`职位即将暂停招聘`, content });
}
