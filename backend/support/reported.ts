import dayjs from "dayjs";
import { type Account, AccountStatus } from "../account/world.ts";
import { type Backend, refuse } from "../kit.ts";
import { SERVICE_PHONE } from "../reference/areas.ts";
import { keyIn } from "../storage/addresses.ts";
import { type Complaint, type Penalty, REMEMBERED } from "./world.ts";

/** What whoever is punished reads, wherever they meet it. */
export const inWords = ({ reason, result }: Penalty, who = "您") =>
  `${who}被举报“${reason}”，经核实属实，处理结果：${result}。如有疑问，请联系客服${SERVICE_PHONE}。`;

/*
 * What is held against somebody stays with the person: whoever cancels their account and signs up anew answers for it, by any of the
 * numbers that they had here. An account's `personId` is that of the first one of the same person.
 */

export const personOf = ({ id, personId }: Pick<Account, "id" | "personId">): number => personId ?? id;

/** Their accounts, also one that is closed. */
export const accountsOf = ({ world }: Pick<Backend, "world">, personId: number): Account[] =>
  [world.account.accounts.get(personId), ...world.account.accounts.where("personId", personId)].filter(
    (one) => one !== undefined && one.status !== AccountStatus.cancelled,
  ) as Account[];

export const complaintsAbout = ({ world }: Pick<Backend, "world">, account: Pick<Account, "id" | "personId">) =>
  world.support.complaints.peekWhere("personId", personOf(account));

/** Whether something of it is still open, or goes on. */
const counts =
  ({ clock }: Backend) =>
  ({ status, answeredAt, penalty }: Readonly<Complaint>): boolean =>
    status === 0 ||
    (status === 1 && clock.age(answeredAt) < REMEMBERED) ||
    (penalty !== undefined && (penalty.isClosed || penalty.until > clock.now()));

const closedOut = ({ world }: Backend, personId: number): Penalty | undefined =>
  world.support.complaints.peekWhere("personId", personId).find(({ penalty }) => penalty?.isClosed)?.penalty;

/** Somebody no longer has this number. */
export function leaveNumber({ world }: Backend, account: Account): void {
  const { formerNumbers } = world.support;
  const personId = personOf(account);
  const { phone } = account;
  const known = formerNumbers.peekWhere("personId", personId);
  if (known.some((one) => one.phone === phone)) return;
  formerNumbers.set(`${phone}/${personId}`, { phone, personId, isOwn: known.length === 0 });
}

/** Whoever takes a number may have had it before: then their past is theirs again. One of somebody closed out is refused. */
export function recognise(backend: Backend, phone: string, account: Account): void {
  const { world } = backend;
  const { complaints, formerNumbers } = world.support;
  for (const { personId, isOwn } of formerNumbers.peekWhere("phone", phone)) {
    if (personId === personOf(account)) continue;
    const penalty = closedOut(backend, personId);
    if (penalty) refuse(inWords(penalty, "该手机号"));
    const others = accountsOf(backend, personId);
    if (others.length > 0 && !isOwn) continue; // they had borrowed it
    if (!complaints.peekWhere("personId", personId).some(counts(backend))) continue;
    // Who came by one that they had borrowed is somebody else.
    for (const other of others) if (other.id !== personId && !hadFirst(backend, other)) delete other.personId;
    const before = personOf(account);
    for (const complaint of complaints.where("personId", before)) complaint.personId = personId;
    for (const number of formerNumbers.where("personId", before)) number.personId = personId;
    account.personId = personId;
  }
}

const hadFirst = ({ world }: Backend, { phone, personId = 0 }: Account): boolean =>
  world.support.formerNumbers.peekWhere("phone", phone).some((one) => one.personId === personId && one.isOwn);

/** Somebody cancels their account: complaints stay, those about them and, with their proof, those that they have made. */
export function keepComplaints(backend: Backend, account: Account): void {
  const { complaints, formerNumbers } = backend.world.support;
  const { id, phone, nickName, recruiter } = account;
  const { outName = null, outPost = null, corporationId = null } = recruiter ?? {};
  const known = { nickName, recruiter: recruiter && { outName, outPost, corporationId, avatar: null } };
  for (const complaint of complaints.where("respondentId", id)) complaint.gone = { ...known, phone };
  if (complaintsAbout(backend, account).length > 0) leaveNumber(backend, account);
  else formerNumbers.deleteWhere("personId", personOf(account));
  for (const { files } of complaints.peekWhere("userId", id))
    for (const address of files) {
      const file = backend.world.storage.objects.get(keyIn(address));
      if (file?.owner === id) file.owner = 0;
    }
}

/** Refuses a post of somebody to whom publishing is barred: of several bans the one that ends last counts. */
export function mustBeFreeToPublish(backend: Backend, userId: number, who = "您"): void {
  const account = backend.world.account.accounts.peek(userId) ?? { id: userId };
  const untilOf = ({ penalty }: Readonly<Complaint>) => penalty?.until ?? 0;
  const [last] = [...complaintsAbout(backend, account)].sort((a, b) => untilOf(b) - untilOf(a));
  if (last?.penalty && last.penalty.until > backend.clock.now())
    refuse(
      `${who}被举报“${last.penalty.reason}”，经核实属实，${dayjs(last.penalty.until).format("M月D日 HH:mm")}前不能发布职位`,
    );
}
