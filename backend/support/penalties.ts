/*
 * Applies the penalties for complaints, takes them back, and answers what they still forbid. A
 * penalty is stored on its complaint; whether somebody is barred or stays banned is worked out
 * from all complaints about the person, so it reaches linked later accounts. `preparePunishment`
 * has to be awaited before `punish`, while `pardon` reverses what hasn't changed since and isn't
 * held by another penalty.
 */
import dayjs from "dayjs";
import { Dignity, NoticeType, PostStatus } from "../../src/shared/codes.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { banAccount, heirOf, partFromAll, unbanAccount } from "../account/ban.ts";
import { sendText } from "../account/sms.ts";
import { Step } from "../account/steps.ts";
import { AccountStatus } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { whoIs } from "../desk/named.ts";
import { type Backend, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import type { Post } from "../market/world.ts";
import type { DeepReadonly } from "../store/table.ts";
import { serviceIn } from "./contacts.ts";
import { notify } from "./notices.ts";
import { accountsFor, complaintsAbout, penaltyInWords } from "./past_accounts.ts";
import type { Complaint, Penalty } from "./world.ts";

/**
 * Also serves as the mark of a ban: results are compared with this very text.
 */
const CLOSED = say`永久封禁`;

/** A complaint for which a post was taken down; while one stands, the post stays down. */
export function complaintOver(
  { world }: Pick<Backend, "world">,
  { id, belonger, status, refusedAt }: DeepReadonly<Post>,
): DeepReadonly<Complaint> | undefined {
  // Only a refused post can be down for a complaint.
  if (status !== PostStatus.REVIE_FAILD) return undefined;
  // The time of refusal has to match as well, so that an old penalty doesn't claim a later refusal
  // of the same post. A penalty without a recorded time matches by the post alone.
  const isThis = ({ penalty }: DeepReadonly<Complaint>) =>
    penalty?.post?.id === id && (penalty.post.refusedAt ?? refusedAt) === refusedAt;
  return world.support.complaints.peekWhere("respondentId", belonger).find(isThis);
}

const inShort = ({ reason, result }: Penalty) => say`${quote(reason)}受到的处理（${ours(result)}）`;
const refusalFor = (reason: string) => `被举报${quote(reason)}`;

/** The post in a complaint, if it can still be taken down, or is down for another one. */
function postOf(backend: Backend, { dignity, respondentId, positionId }: DeepReadonly<Complaint>): Post | undefined {
  const { world } = backend;
  const isThere = world.account.accounts.peek(respondentId)?.status === AccountStatus.active;
  // Only a job seeker's complaint concerns the respondent's post, and only while their account is
  // active.
  const post = dignity === Dignity.jobSeeker && positionId && isThere ? world.market.posts.get(positionId) : undefined;
  if (post?.belonger !== respondentId) return undefined;
  // A post that was refused for anything but a complaint is left out, as there is nothing to take
  // down.
  return post.status !== PostStatus.REVIE_FAILD || complaintOver(backend, post) ? post : undefined;
}

/** The penalties for a complaint, each with the days for which it forbids publishing. */
export function penaltiesFor(backend: Backend, complaint: DeepReadonly<Complaint>): Map<Sentence, number> {
  // The texts are also the keys by which `punish` finds the days. With a post, a job seeker's
  // complaint offers four penalties, with 0, 7, 30 and 0 days; a recruiter's offers only the ban.
  const hasPost = postOf(backend, complaint) !== undefined;
  const barred = complaint.dignity === Dignity.jobSeeker ? [7, 30] : [];
  return new Map([
    ...(hasPost ? [[say`下架职位`, 0] as const] : []),
    ...barred.map((days) => [say`${hasPost ? say`下架职位并禁止发布` : say`禁止发布职位`}${days}天`, days] as const),
    [CLOSED, 0],
  ]);
}

/** What the question before a penalty has to say: whoever is banned may administer a company. */
export function heirsInWords(backend: Backend, { respondentId }: DeepReadonly<Complaint>, result?: string): Sentence {
  // Only a ban changes who administers a company; other results give an empty text.
  const closed = result === CLOSED ? accountsFor(backend, respondentId) : [];
  const heirs = closed
    .map((account) => ({ account, heir: heirOf(backend, account) }))
    .flatMap(({ account, heir }) => {
      const company = backend.world.market.companies.peek(account.recruiter?.corporationId ?? 0);
      return heir && company ? say`${quote(company.name)}的管理员将由${whoIs(heir)}接任` : [];
    });
  return joined(heirs, "\n");
}

/** To be awaited before it: records have to be fetched anew. */
export async function preparePunishment(backend: Backend, complaintId: number, result: string): Promise<void> {
  const { respondentId } = backend.world.support.complaints.peek(complaintId)!;
  const closed = result === CLOSED ? accountsFor(backend, respondentId) : [];
  // Waiting lets other requests change records in between, which is why `punish` runs without any
  // waiting on records fetched afterwards.
  for (const account of closed) if (account.status === AccountStatus.active) await partFromAll(backend, account);
}

/** Applies a penalty, and tells the person. */
export function punish(backend: Backend, complaint: Complaint, reason: Sentence, result: Sentence): void {
  // Worked out before the post is touched, as the choices depend on its state; `result` has to be
  // one of them. With 0 days, `until` is now and bars nothing; with 7 it lies seven days ahead.
  const until = backend.clock.now() + penaltiesFor(backend, complaint).get(result)! * DAY;
  const post = postOf(backend, complaint);
  complaint.penalty = { reason, result, until, isClosed: result === CLOSED };
  if (post) {
    // Status and review mark are read before `takeDown` changes the post, so that `pardon` can
    // restore them.
    const { id, status, awaitsReview } = post;
    // The new penalty has no `post` yet, so this can find only another complaint.
    const before = complaintOver(backend, post)?.penalty?.post;
    if (!before) new Market(backend).takeDown(post, refusalFor(reason));
    // If the post was already down, the earlier record is taken over. Its present status is the
    // refusal, and restoring that would never bring the post back.
    complaint.penalty.post = before ?? { id, status, awaitsReview, refusedAt: post.refusedAt };
  }
  const content = penaltyInWords(backend, complaint.penalty, post && say`您发布的职位${quote(post.title)}`);
  for (const account of accountsFor(backend, complaint.respondentId)) {
    if (account.status === AccountStatus.banned) continue;
    // Has to come before the ban, as `notify` skips accounts that aren't active.
    notify(backend, account.id, { type: NoticeType.system, title: say`违规处理通知`, content });
    if (result !== CLOSED) continue;
    banAccount(backend, account);
    const why = { reason, service: serviceIn(backend) };
    if (post) sendText(backend, account.phone, "bannedForPost", { post: post.title, ...why });
    else sendText(backend, account.phone, "banned", why);
  }
}

/** Takes a penalty back, as far as that is still possible. */
export function pardon(backend: Backend, complaint: Complaint): void {
  const { penalty, respondentId } = complaint;
  if (!penalty) return;
  // Deleted first, so that the lookups below see only the penalties that remain.
  delete complaint.penalty;
  const content = say`您因${inShort(penalty)}已撤销，给您带来不便，敬请谅解。`;
  const post = backend.world.market.posts.get(penalty.post?.id ?? 0);
  const other = post && complaintOver(backend, post)?.penalty;
  for (const account of accountsFor(backend, respondentId)) {
    // A ban for another complaint, even about an earlier account, keeps this one closed.
    const isStillClosed = complaintsAbout(backend, account).some((one) => one.penalty?.isClosed);
    const isBack = account.status === AccountStatus.banned && !isStillClosed;
    // Lifted before the notice, which would otherwise not be stored.
    if (isBack) unbanAccount(backend, account);
    // The message names what still applies: the penalty that keeps the post down, or else a
    // running bar on publishing.
    const held = other ?? barFor(backend, account.id);
    const told = joined([
      content,
      isBack && say`封禁时取消的面试不会恢复，请重新约定。`,
      !!held && say`您另因${inShort(held)}仍然有效。`,
    ]);
    notify(backend, account.id, { type: NoticeType.system, title: say`处理已撤销`, content: told });
    if (isBack) sendText(backend, account.phone, "unbanned", { reason: penalty.reason });
  }
  // `stood` is the post's earlier status and review mark; the time of refusal is split off for the
  // comparison only.
  const { refusedAt = post?.refusedAt, ...stood } = penalty.post ?? {};
  if (post?.status !== PostStatus.REVIE_FAILD || post.refusedAt !== refusedAt) return; // changed since, or refused anew
  // Another complaint keeps the post down, so just the stated reason changes to that one.
  if (other) return void Object.assign(post, { refusedFor: refusalFor(other.reason) });
  const { awaitsReview } = post; // changes since then still have to be reviewed
  // The old state is put back, but a review mark set since then wins over the saved one.
  Object.assign(post, stood, awaitsReview && { awaitsReview });
  new Market(backend).pushPost(post);
}

/** The penalty that forbids somebody to publish now. */
export function barFor(backend: Backend, userId: number): Penalty | undefined {
  const account = backend.world.account.accounts.peek(userId)!;
  const all = complaintsAbout(backend, account).flatMap(({ penalty }) => penalty ?? []);
  // The penalty that ends last decides; if even that one is over, nothing is barred.
  const [last] = all.sort((a, b) => b.until - a.until);
  return last && last.until > backend.clock.now() ? last : undefined;
}

/**
 * Refuses for an unfinished identity check or a running bar. `who` begins the message, for callers
 * that speak of somebody other than the reader.
 */
export function mustBeFreeToPublish(backend: Backend, userId: number, who = "您"): void {
  const { recruiter } = backend.world.account.accounts.peek(userId)!;
  if (recruiter?.step === Step.proveAsInvited) refuse(`${who}还没有完成实名认证`); // by then they go by whatever name
  const bar = barFor(backend, userId);
  if (bar)
    refuse(`${who}被举报${quote(bar.reason)}，经核实属实，${dayjs(bar.until).format("M月D日 HH:mm")}前不能发布职位`);
}
