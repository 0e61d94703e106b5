import { ReviewStatus } from "../../src/shared/codes.ts";
import { ours, quote, say } from "../../src/shared/sentence.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import { type Backend, refuse } from "../kit.ts";
import { keyIn } from "../storage/addresses.ts";
import type { DeepReadonly } from "../store/table.ts";
import { serviceIn } from "./contacts.ts";
import { type Complaint, type Penalty, REMEMBERED } from "./world.ts";

/** A penalty as text. */
export const penaltyInWords = (backend: Pick<Backend, "world">, { reason, result }: Penalty, who = say`您`) =>
  say`${who}被举报${quote(reason)}，经核实属实，处理结果：${ours(result)}。如有疑问，请联系客服${serviceIn(backend)}。`;

/**
 * Against ban evasion: complaints and bans follow somebody into a new account. It is linked by phone number: the first one of the
 * old account, or its last. Any in between may have been borrowed.
 */

/** Complaints about somebody, and about their earlier accounts. */
export function complaintsAbout(
  backend: Pick<Backend, "world">,
  account: DeepReadonly<Account>,
): DeepReadonly<Complaint>[] {
  const { support, account: people } = backend.world;
  const own = support.complaints.peekWhere("respondentId", account.id);
  const before = people.accounts.peek(account.earlier?.id ?? 0);
  const isTheirs = before && heirsOf(backend, before.id).some(({ id }) => id === account.id);
  return isTheirs ? [...complaintsAbout(backend, before), ...own] : own;
}

/** The accounts to which a penalty applies: this one, and later ones of the same person. */
export function accountsFor(backend: Pick<Backend, "world">, userId: number): Account[] {
  const account = backend.world.account.accounts.get(userId);
  const isThere = account && account.status !== AccountStatus.cancelled;
  return [...(isThere ? [account] : []), ...heirsOf(backend, userId).flatMap(({ id }) => accountsFor(backend, id))];
}

/** Later accounts linked by their first number win over those linked by the last. */
function heirsOf({ world }: Pick<Backend, "world">, userId: number): DeepReadonly<Account>[] {
  const all = world.account.accounts.peekWhere("earlier.id", userId);
  const sure = all.filter(({ earlier }) => earlier?.isOwn);
  return sure.length > 0 ? sure : all;
}

/** Whether a complaint still matters: it is open, recent or has a running penalty. */
const counts =
  ({ clock }: Backend) =>
  ({ status, answeredAt, penalty }: DeepReadonly<Complaint>): boolean =>
    status === ReviewStatus.waits ||
    (status === ReviewStatus.passed && clock.age(answeredAt) < REMEMBERED) ||
    (penalty?.until ?? 0) > clock.now();

/** Remembers a phone number that somebody gives up. */
export function keepFormerNumber({ world, clock }: Backend, { id: userId, phone }: Account, isLast = true): void {
  const { formerNumbers } = world.support;
  const isOwn = !formerNumbers.peekWhere("userId", userId).some((one) => one.isOwn && one.phone !== phone);
  const isPassing = isOwn || isLast ? undefined : true;
  if (phone) formerNumbers.set(`${phone}/${userId}`, { phone, userId, isOwn, isPassing, at: clock.now() });
}

/** Links an account that gets this number to an earlier one of the same person; refuses the number of a banned account. */
export function linkToPastAccount(backend: Backend, phone: string, account: Account): void {
  const { world, clock } = backend;
  for (const { userId, isOwn, isPassing, at } of world.support.formerNumbers.peekWhere("phone", phone).toReversed()) {
    if (userId === account.id || isPassing) continue;
    const before = world.account.accounts.peek(userId)!;
    const isHere = before.status === AccountStatus.active && before.phone !== ""; // what has lost its number is as good as gone
    const closed = banOf(backend, before);
    if (closed && !isHere) refuse(penaltyInWords(backend, closed, say`该手机号`));
    if (isHere && (!isOwn || clock.age(at) > REMEMBERED)) continue; // the number has a new owner by now
    if (userId > account.id || !complaintsAbout(backend, before).some(counts(backend))) continue;
    account.earlier = { id: userId, isOwn };
    return;
  }
}

const banOf = (backend: Backend, account: DeepReadonly<Account>) =>
  complaintsAbout(backend, account).find(({ penalty }) => penalty?.isClosed)?.penalty;

/** Refuses the WeChat or Apple sign-in of a banned account. */
export function mustNotBeBanned(backend: Backend, kind: "unionId" | "appleId", subject: string): void {
  for (const account of backend.world.account.accounts.peekWhere(kind, subject)) {
    const penalty = account.status === AccountStatus.banned && banOf(backend, account);
    if (penalty) refuse(penaltyInWords(backend, penalty, say`该账号`));
  }
}

/** For a cancelled account: keeps the complaints about it, and those that it has made with their proof. */
export function keepComplaints(backend: Backend, account: Account): void {
  const { complaints, formerNumbers } = backend.world.support;
  const { id, phone, nickName, recruiter } = account;
  const { outName = null, outPost = null, corporationId = null } = recruiter ?? {};
  const known = { nickName, recruiter: recruiter && { outName, outPost, corporationId, avatar: null } };
  for (const complaint of complaints.where("respondentId", id)) complaint.gone = { ...known, phone };
  const hasAny = complaintsAbout(backend, account).length > 0;
  if (hasAny) keepFormerNumber(backend, account);
  for (const [key, { isPassing }] of formerNumbers.entriesWhere("userId", id))
    if (isPassing || !hasAny) formerNumbers.delete(key);
  for (const { files } of complaints.peekWhere("userId", id))
    for (const address of files) {
      const file = backend.world.storage.objects.get(keyIn(address));
      if (file?.owner === id) file.owner = 0;
    }
}
