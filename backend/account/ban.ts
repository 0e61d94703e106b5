import { Dignity, NoticeType, PostStatus } from "../../src/shared/codes.ts";
import { quote, say } from "../../src/shared/sentence.ts";
import { Chats } from "../chat/chats.ts";
import { HOUR } from "../clock.ts";
import { Orders } from "../coins/orders.ts";
import { cancelInTurns, cancelPending, TITLES } from "../interviews/cancel_pending.ts";
import type { Backend } from "../kit.ts";
import { Market } from "../market/market.ts";
import { realNameOf, recruits } from "../market/membership.ts";
import { Cards } from "../props/cards.ts";
import { secret } from "../secret.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { keepFormerNumber } from "../support/past_accounts.ts";
import { Members } from "../team/members.ts";
import { OpenWork } from "../team/open_work.ts";
import { forgetPhone } from "./accounts.ts";
import { Step } from "./steps.ts";
import { type Account, AccountStatus, type Closed } from "./world.ts";

/** To be awaited before a ban: what they have begun with others, who may be thousands, is cancelled while everybody has their turns. */
export async function partFromAll(backend: Backend, account: Account): Promise<void> {
  if (account.jobSeeker) await cancelInTurns(backend, { account, dignity: Dignity.jobSeeker }, "closed");
  const companyId = Number(account.recruiter?.corporationId);
  if (!companyId) return;
  const work = new OpenWork(backend, account);
  await cancelInTurns(backend, { account, dignity: Dignity.recruiter }, "closed");
  const next = heirOf(backend, account) ?? new Members(backend).administrator(companyId);
  work.notify(next, say`的账号已被封禁，原有约定均已取消`);
}

/** Bans an account for good: cancels what it has begun, and blocks its sign-in. What it has written stays with the others. */
export function banAccount(backend: Backend, account: Account): void {
  const { world } = backend;
  const { sessions, webLogins } = world.account;
  const { posts } = world.market;
  for (const logins of [sessions, webLogins]) logins.deleteWhere("accountId", account.id);
  forgetPhone(backend, account.phone);
  const companyId = Number(account.recruiter?.corporationId) || null;
  const open = posts.peekWhere("belonger", account.id).filter(({ status }) => status === PostStatus.OPEN);
  const { interiorPost: duty = null, disabledAt = null } = account.recruiter ?? {};
  account.closed = { posts: open.map(({ id }) => id), companyId, duty, wasDisabled: disabledAt !== null };
  if (account.jobSeeker) cancelPending(backend, { account, dignity: Dignity.jobSeeker }, "closed");
  if (companyId) leaveCompany(backend, account, companyId);
  account.closed.at = backend.clock.now(); // what ended with the company before doesn't run on after the ban
  new Members(backend).forget(account);
  keepFormerNumber(backend, account);
  new Orders(backend).oweUnspent(account.id); // after their red envelopes were refunded
  Object.assign(account, { status: AccountStatus.banned, hxPass: secret(12) });
  backend.im.signOut(account.hxUname);
  for (const dignity of Object.values(Dignity)) new Chats(backend).pushToPartners({ account, dignity });
}

/** Who would administer the company in place of its administrator, if that one was banned. */
export function heirOf(backend: Backend, account: Account): Account | undefined {
  const members = new Members(backend);
  if (!members.isNeeded(account)) return undefined;
  const others = members.of(Number(account.recruiter!.corporationId)).filter(({ id }) => id !== account.id);
  return backend.world.account.accounts.get((others.find(recruits) ?? others[0]!).id);
}

/** Takes a banned recruiter out of their company, and appoints another administrator if they were the one. */
function leaveCompany(backend: Backend, account: Account, companyId: number): void {
  const members = new Members(backend);
  const heir = heirOf(backend, account);
  if (heir) {
    members.allowAgain(heir);
    members.handOver(account, heir, "banned");
    account.closed!.appointed = account.recruiter!.appointed;
    account.closed!.heir = { id: heir.id, appointed: heir.recruiter!.appointed };
  }
  const administrator = members.administrator(companyId);
  if (administrator && administrator !== account) {
    const about = { id: account.id, name: realNameOf(account) };
    const content = say`${quote(about.name)}被举报，经核实属实，账号已被永久封禁，不再是贵企业的成员。`;
    notify(backend, administrator.id, { type: NoticeType.system, title: say`同事账号已被封禁`, content, about });
  }
  account.closed!.foundedWith = account.recruiter!.foundedWith;
  members.leave(account, account, "closed");
}

/** Whether nobody has handed the administrator's role on since a ban; whoever had taken over may be banned themselves by now. */
function isStillWithHeir(
  { world }: Pick<Backend, "world">,
  { heir }: Closed,
  administrator: DeepReadonly<Account>,
): boolean {
  const { closed = null, recruiter = null } = world.account.accounts.peek(heir?.id ?? 0) ?? {};
  if (closed) return closed.appointed === heir!.appointed && isStillWithHeir({ world }, closed, administrator);
  return heir?.id === administrator.id && recruiter?.appointed === heir.appointed;
}

/** Whoever has read why their interviews were called off reads that it was wrong. */
function tellPartners(backend: Backend, { id }: Account, since: number): void {
  const all = backend.world.support.notices.peekWhere("about.id", id);
  const told = all.filter(({ title, at }) => title === TITLES.closed && at >= since - HOUR); // some had been told ahead of it
  for (const [userId, { about }] of new Map(told.map((one) => [one.userId, one]))) {
    const content = say`经重新核实，${quote(about!.name)}的账号封禁已撤销。已取消的面试不会恢复，如仍有意向，请重新约定。`;
    notify(backend, userId, { type: NoticeType.system, title: say`对方账号已恢复`, content, about });
  }
}

/**
 * Lifts a ban: they can sign in, their chat cards run on, and they are back in their company with their posts; also as its
 * administrator, unless whoever has taken over has handed that on.
 */
export function unbanAccount(backend: Backend, account: Account): void {
  const { accounts } = backend.world.account;
  const { closed } = account;
  const { companyId = null, posts = [], duty = null } = closed ?? {};
  account.status = AccountStatus.active;
  delete account.closed;
  for (const key of ["unionId", "appleId"] as const) {
    const subject = account[key];
    const isTaken =
      subject && accounts.where(key, subject).some((one) => one !== account && one.status === AccountStatus.active);
    if (isTaken) account[key] = null;
  }
  new Orders(backend).keepUnspent(account.id);
  tellPartners(backend, account, closed?.at ?? 0);
  if (closed?.at) new Cards(backend).runOn(account, closed.at);
  const company = companyId && backend.world.market.companies.peek(companyId);
  if (!company || company.licenceCheckedAt === 0 || account.recruiter?.corporationId) return;
  const members = new Members(backend);
  members.join(account, company, duty, { isAdministrator: members.of(company.id).length === 0 });
  account.recruiter!.step = Step.home;
  const administrator = members.administrator(company.id);
  // Who has founded the company anew meanwhile answers for their own licence.
  if (administrator) accounts.get(administrator.id)!.recruiter!.foundedWith ??= closed?.foundedWith;
  if (administrator && administrator !== account) {
    if (closed?.wasDisabled) account.recruiter!.disabledAt = backend.clock.now();
    const isHeir = closed !== undefined && isStillWithHeir(backend, closed, administrator);
    if (isHeir) members.handOver(accounts.get(administrator.id)!, account, "restored", closed.appointed);
    const about = { id: account.id, name: realNameOf(account) };
    const role = isHeir ? say`管理员，您不再担任管理员` : say`成员`;
    const content = say`经重新核实，${quote(about.name)}的账号封禁已撤销，已恢复为贵企业的${role}。`;
    notify(backend, administrator.id, { type: NoticeType.system, title: say`同事账号已恢复`, content, about });
  }
  const market = new Market(backend);
  for (const id of posts) {
    const post = market.data.posts.get(id)!;
    if (post.status !== PostStatus.CLOSED) continue;
    post.status = PostStatus.OPEN;
    market.pushPost(post);
  }
}
