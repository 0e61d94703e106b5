import { cancelAccount } from "../account/leaving.ts";
import { sendText } from "../account/sms.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import type { Backend } from "../kit.ts";
import { takeDown } from "../market/desk.ts";
import { Market } from "../market/market.ts";
import { realNameOf, recruits } from "../market/membership.ts";
import type { Post } from "../market/world.ts";
import { Members } from "../team/members.ts";
import { tell } from "./notices.ts";
import { inWords } from "./reported.ts";
import type { Complaint } from "./world.ts";

const CLOSED = "永久封禁";

/** The post that somebody has complained about, while it is there to be taken down. */
function postOf({ world }: Backend, { dignity, respondentId, positionId }: Complaint): Post | undefined {
  const post = dignity === 1 && positionId ? world.market.posts.get(positionId) : undefined;
  return post?.belonger === respondentId && post.status !== 2 ? post : undefined;
}

/** What can be done where a complaint is true, and for how many days it keeps somebody from publishing posts. */
export function penaltiesFor(backend: Backend, complaint: Complaint): Map<string, number> {
  const hasPost = postOf(backend, complaint) !== undefined;
  const barred = complaint.dignity === 1 ? [7, 30] : [];
  return new Map([
    ...(hasPost ? [["下架职位", 0] as const] : []),
    ...barred.map((days) => [`${hasPost ? "下架职位并禁止发布" : "禁止发布职位"}${days}天`, days] as const),
    [CLOSED, 0],
  ]);
}

/** Does one of these, and tells the person why. */
export function punish(backend: Backend, complaint: Complaint, reason: string, result: string): void {
  const { world, clock } = backend;
  const until = clock.now() + penaltiesFor(backend, complaint).get(result)! * DAY;
  complaint.penalty = { reason, result, until, isClosed: result === CLOSED };
  const post = postOf(backend, complaint);
  if (post) takeDown(new Market(backend), post);

  const account = world.account.accounts.get(complaint.respondentId);
  if (account?.status !== 1) return; // whoever signs in anew with their number reads it
  const content = inWords(complaint.penalty, post && `您发布的职位“${post.title}”`);
  tell(backend, account.id, { type: 2, title: "违规处理通知", content });
  if (result !== CLOSED) return;
  const { phone } = account;
  close(backend, account);
  sendText(backend, phone, content);
}

/** As if they left, though a company that they administer needs somebody else for that; its administrator reads who is gone. */
function close(backend: Backend, account: Account): void {
  const members = new Members(backend);
  const companyId = Number(account.recruiter?.corporationId);
  if (members.isNeeded(account)) {
    const others = members.of(companyId).filter(({ id }) => id !== account.id);
    const next = others.find(recruits) ?? others[0]!;
    members.allowAgain(next);
    members.handOver(account, next, true);
  }
  const administrator = members.administrator(companyId);
  if (administrator && administrator !== account) {
    const content = `${realNameOf(account)}被举报，经核实属实，账号已被${CLOSED}，不再是贵企业的成员。`;
    tell(backend, administrator.id, { type: 2, title: "同事账号已被封禁", content });
  }
  void cancelAccount(backend, account);
}
