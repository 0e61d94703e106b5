import type { Backend } from "../kit.ts";
import { tell } from "../support/notices.ts";
import { Market } from "./market.ts";
import type { Post } from "./world.ts";

export const UNFIT = "内容不符合发布规范";

/** It has to be amended before it can be published again. */
export function takeDown(market: Market, post: Post): void {
  Object.assign(post, { status: 2, awaitsReview: false });
  market.showPost(post);
}

/** New posts are looked at here; they are open meanwhile. */
export function addMarketDesk(backend: Backend): void {
  const market = new Market(backend);

  const refusePost = (post: Post, cause: string) => {
    takeDown(market, post);
    const content = `您发布的职位“${post.title}”未通过审核：${cause}。修改后可重新发布。`;
    tell(backend, post.belonger, { type: 2, title: "职位审核未通过", content });
  };

  backend.desk.push({
    id: "posts",
    title: "职位审核",
    empty: "没有等待审核的职位",
    entries: () =>
      market.data.posts.peekWhere("awaitsReview", true).map((post) => ({
        id: String(post.id),
        by: post.belonger,
        at: post.updateTime,
        title: `${post.title} · ${market.company(post.companyId).name}`,
        text: post.duty,
        actions: [
          { label: "通过", run: () => void Object.assign(market.post(post.id), { awaitsReview: false }) },
          { label: "驳回", hint: UNFIT, run: (cause) => refusePost(market.post(post.id), cause || UNFIT) },
        ],
      })),
  });
}
