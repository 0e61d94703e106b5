import { existsSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import type { PropKind } from "../src/shared/prop_kind.ts";
import type { Account } from "./account/world.ts";
import { noteWaiting } from "./chat/chats.ts";
import { setBlock } from "./chat/contacts.ts";
import type { Chat } from "./chat/world.ts";
import { DAY, day } from "./clock.ts";
import { numberFor } from "./coins/orders.ts";
import type { Cause, Invoice, Movement, Order } from "./coins/world.ts";
import { envelopeEnd } from "./interviews/state.ts";
import type { WorkAddress } from "./market/world.ts";
import { countShown, endKey } from "./props/at_work.ts";
import type { Bundle, Holds, Owner } from "./props/world.ts";
import { Category, dictionaries } from "./reference/dictionaries.ts";
import { countIn, keyOf, Ledger } from "./statistics/ledger.ts";
import { FIGURES } from "./statistics/world.ts";
import type { Store } from "./store/store.ts";
import type { DeepReadonly, Table } from "./store/table.ts";
import { Event, type Invitation, seedTeam } from "./team/world.ts";
import type { World } from "./world.ts";

/**
 * What has changed in the way the data is kept, from each version to the next. A data folder of any age goes through the steps
 * that it lacks. New tables, indexes and fields that may be missing need none; a step that has been released stays as it is.
 */
const STEPS: ((world: World, folder: string, old: OldTables, store: Store) => void)[] = [
  filesIntoTables,
  dropFiles,
  balancesIntoMovements,
  placesInCompanies,
  pastIntoStatistics,
  sumsOfCompanies,
  cardsIntoBundles,
  envelopesIntoMovements,
  pursesOfPeople,
  makersOfAddresses,
  lastSeenOfPeople,
  endsOfOrders,
  daysByDate,
  ownersOfWhatComes,
  envelopesToBePaid,
  codesInTheirTexts,
  absenceOfWhoIsGone,
  countsOnCards,
  timesOfChats,
  filesToLookAt,
  numbersWithComplaints,
  absencesInInterviews,
  whatTheBlockedKnow,
];

/** What only earlier versions filled. */
const oldTables = (store: Store) => ({
  /** Balances, by company and by user. */
  purses: store.table<number>("purses"),
  coins: store.table<number>("coins"),
  /** Cards and refreshes that were either all at work or none. */
  chatCards: store.table<{ id: number; companyId: number; left: number; days: number; times: number } & Activated>(
    "chatCards",
  ),
  refreshes: store.table<{ id: number; userId: number; num: number; boughtAt: number } & Activated>("refreshes"),
  /** Yuan that people had earned from recruiters who were gone, and their interviews with them. */
  earnings: store.table<number>("earnings"),
});
/** Companies had purses, orders and invoices of their own. */
type Owned<T> = T & { purse?: Owner; owner?: Owner };
type OldMovement = Omit<Movement, "userId"> & { purse: Owner; isAhead?: true };
const oldMovements = ({ coins }: World) => coins.movements as unknown as Table<OldMovement>;
interface Activated {
  activatedAt: number | null;
}
type OldTables = ReturnType<typeof oldTables>;

/** The folder of what people have stored, which has been there from the first version on. */
export const UPLOADS = "uploads";

export function bringUpToDate(world: World, store: Store, folder: string): void {
  const { facts } = world;
  const old = oldTables(store);
  for (let version = facts.get("version") ?? 0; version < STEPS.length; version++) {
    STEPS[version]!(world, folder, old, store);
    facts.set("version", version + 1);
    store.commit();
  }
}

type Records<T = unknown> = Record<string, T>;

/** The first versions kept a whole world in one file, a line for each of its changes behind it, and ledgers beside it. */
function filesIntoTables(world: World, folder: string, old: OldTables): void {
  const file = join(folder, "world.json");
  if (!existsSync(file)) {
    // Beginning anew would hide that people's data has been lost.
    if (existsSync(join(folder, UPLOADS))) throw new Error("there are uploads, but nothing in data.sqlite");
    return;
  }
  const [whole = "", ...saves] = readFileSync(file, "utf8").split("\n");
  const saved = JSON.parse(whole) as Records<Records<Records>>;
  for (const changes of saves.map(readLine)) for (const [path, ...value] of changes) follow(saved, path, value);

  const ledgers = join(folder, "ledgers");
  const ledger = (name: string) => {
    const kept = new Map<string, unknown>();
    const lines = existsSync(join(ledgers, name)) ? readFileSync(join(ledgers, name), "utf8").split("\n") : [];
    for (const [key, ...value] of lines.map(readLine).filter(({ length }) => length > 0))
      if (value.length > 0) kept.set(key, value[0]);
      else kept.delete(key);
    return kept;
  };

  // biome-ignore lint/suspicious/noExplicitAny: the records are what they were
  const take = (table: Table<any>, records: Iterable<[string, unknown]>) => {
    for (const [key, record] of records) table.set(key, record);
  };
  const { account, storage, market, support, chat, interviews, props, clock, lastId } = saved as Records<
    Records<Records>
  >;
  const inAreas = [
    [world.account, account, "accounts", "sessions"],
    [world.storage, storage, "objects"],
    [world.market, market, "companies", "posts", "resumes", "views"],
    [world.team, market, "invitations"],
    [world.chat, chat, "chats", "pairs", "phrases", "searches", "resumeFiles"],
    [world.interviews, interviews, "interviews", "offers", "contacts"],
    [old, interviews, "purses"],
    [old, props, "chatCards", "refreshes"],
    [old, props, "coins"],
  ] as const;
  for (const [tables, area, ...names] of inAreas)
    for (const name of names) take((tables as Records<Table<unknown>>)[name]!, Object.entries(area?.[name] ?? {}));

  // The newest stood first, and what was for everybody named nobody.
  for (const name of ["opinions", "complaints", "notices"] as const)
    for (const one of Object.values(support?.[name] ?? {}).reverse() as { id: number; userId: number | null }[])
      take(world.support[name], [[String(one.id), { ...one, userId: one.userId ?? 0 }]]);

  take(world.chat.messages, ledger("messages"));
  for (const [key, at] of ledger("visits") as Map<string, number>) {
    const [userId, ...what] = key.split("/");
    world.market.visits.set(key, { userId: Number(userId), what: what.join("/"), at });
  }
  for (const [key, at] of ledger("notices-seen") as Map<string, number>)
    world.support.seen.set(key, { userId: Number.parseInt(key, 10), at });
  for (const [key, at] of Object.entries(props?.reached ?? {}) as [string, number][]) {
    const [recruiterId = 0, talentId = 0] = key.split("/").map(Number);
    world.props.reached.set(key, { recruiterId, talentId, at });
  }
  world.facts.set("lastId", Number(lastId));
  world.facts.set("ahead", Number(clock?.ahead ?? 0));
}

/** Nothing of somebody who cancels their account stays behind. */
function dropFiles(_: World, folder: string): void {
  for (const name of ["world.json", "ledgers"]) rmSync(join(folder, name), { recursive: true, force: true });
}

/** A balance became the sum of what has moved. */
function balancesIntoMovements(world: World, _: string, old: OldTables): void {
  const { facts } = world;
  const take = (table: Table<number>, owner: "user" | "company") => {
    for (const [key, amount] of table.entries()) {
      const id = (facts.get("lastId") ?? 0) + 1;
      facts.set("lastId", id);
      oldMovements(world).set(id, { id, purse: `${owner}/${Number(key)}`, amount, cause: "deposit", at: Date.now() });
      table.delete(key);
    }
  };
  take(old.purses, "company");
  take(old.coins, "user");
}

/** Recruiters had a duty by name, and no place in their company. */
function placesInCompanies({ account, market, team, facts }: World): void {
  const dutyOf = (name: unknown) => dictionaries.get(Category.duty)!.find((duty) => duty.name === name)?.code ?? 1;
  for (const [key] of account.accounts.entries()) {
    const { recruiter } = account.accounts.get(key)!;
    if (!recruiter || recruiter.relationId !== undefined) continue;
    const isMember = recruiter.corporationId !== null;
    const firstPosts = market.posts.where("belonger", Number(key)).map(({ createTime }) => createTime);
    const id = facts.set("lastId", (facts.get("lastId") ?? 0) + 1);
    Object.assign(recruiter, {
      interiorPost: isMember ? dutyOf(recruiter.interiorPost) : null,
      relationId: isMember ? id : null,
      enteredAt: isMember ? Math.min(Date.now(), ...firstPosts) : null,
      disabledAt: null,
      step: recruiter.step === 17 ? 1 : recruiter.step, // an invitation comes before it
    });
  }
  for (const [code] of team.invitations.entries()) {
    const invitation = team.invitations.get(code) as Invitation & { innerPost?: string };
    const isFor = ({ recruiter }: DeepReadonly<Account>) =>
      (recruiter as { invitedBy?: unknown } | null)?.invitedBy === code;
    const invited = account.accounts.look().find(isFor);
    if (invited) Object.assign(invitation, { phone: invited.phone, duty: dutyOf(invitation.innerPost) });
    else team.invitations.delete(code); // it has been answered
  }
  seedTeam({ account, team } as World);
}

/** Nobody counted what people did: of their visits the last ones are known, of their chats everything. */
function pastIntoStatistics(world: World): void {
  const ledger = new Ledger(world);
  const { chats, messages } = world.chat;
  for (const visit of world.market.visits.look()) if (!visit.isSecret) ledger.followVisit(visit);
  for (const chat of chats.look()) {
    const speakers = new Set<number>();
    for (let nth = 0; nth < chat.count; nth++) {
      const message = messages.peek(`${chat.id}-${nth}`);
      if (!message) continue;
      ledger.followMessage(chat, message, !speakers.has(message.by));
      speakers.add(message.by);
    }
  }
}

/** A company's figures were added up whenever somebody asked. */
function sumsOfCompanies(world: World): void {
  const ledger = new Ledger(world);
  const days = world.statistics.days.look();
  const summed = new Set(days.filter(({ recruiterId }) => recruiterId === 0).map(({ of }) => of));
  for (const one of days) {
    if (summed.has(one.of)) continue;
    const [companyId, date = ""] = one.of.split("/");
    for (const figure of FIGURES) {
      const count = countIn(one, figure);
      if (count > 0) ledger.addToCompany(Number(companyId), date, figure, count);
    }
  }
}

/** The world's time, which the desk may have moved on. */
const worldTime = ({ facts }: World) => Date.now() + (facts.get("ahead") ?? 0);

/** All recruiters of a company spent its chat cards together; now each has their part. Of refreshes one a day was at work. */
function cardsIntoBundles(world: World, _: string, { chatCards, refreshes }: OldTables): void {
  const { account, props, facts } = world;
  const now = worldTime(world);
  const nextId = () => facts.set("lastId", (facts.get("lastId") ?? 0) + 1);
  const take = (owner: Owner, kind: PropKind, holds: Holds, num: number, at: number): Bundle => {
    const id = nextId();
    return props.bundles.set(id, { id, owner, kind, holds, num, at });
  };
  const use = ({ id: bundleId, owner, kind, holds }: Bundle, userId: number, at: number, left = 0) => {
    const id = nextId();
    const until = at + holds.days * DAY;
    const times = { ends: endKey(kind, until), at, from: at, until };
    return props.uses.set(id, { id, bundleId, owner, userId, kind, holds, ...times, left, positionId: null });
  };

  for (const { companyId, days, times, left, activatedAt } of chatCards.look()) {
    const company: Owner = `company/${companyId}`;
    const people = account.accounts.where("recruiter.corporationId", String(companyId));
    if (activatedAt === null) take(company, "CHAT", { days, times, exposure: 0 }, 1, now);
    else if (people.length === 0) take(company, "CHAT", { days, times: left, exposure: 0 }, left > 0 ? 1 : 0, now);
    else
      for (const [nth, { id, recruiter }] of people.entries()) {
        const part = Math.floor((left + people.length - 1 - nth) / people.length);
        const reached = props.reached.where("recruiterId", id).filter((one) => !one.useId && one.at >= activatedAt);
        const holds = { days, times: part + reached.length, exposure: 0 };
        if (holds.times === 0) continue;
        const bundle = take(recruiter!.role === "1" ? company : `user/${id}`, "CHAT", holds, 0, activatedAt);
        const { id: useId } = use(bundle, id, activatedAt, part);
        for (const one of reached) one.useId = useId;
      }
  }
  for (const { userId, num, boughtAt, activatedAt } of refreshes.look()) {
    const holds = { days: 1, times: 0, exposure: 0 };
    const begun = activatedAt === null ? 0 : Math.max(0, Math.floor((now - activatedAt) / DAY)) + 1;
    const gone = Math.min(num, begun);
    const bundle = take(`user/${userId}`, "REFRESH", holds, num - gone, activatedAt ?? boughtAt);
    for (let nth = 0; nth < gone; nth++) use(bundle, userId, activatedAt! + nth * DAY);
  }
  for (const table of [chatCards, refreshes]) for (const { id } of table.look()) table.delete(id);
}

/** What was kept for red envelopes was worked out whenever somebody asked. */
function envelopesIntoMovements(world: World): void {
  const { facts, interviews } = world;
  const now = worldTime(world);
  for (const interview of interviews.interviews.look()) {
    const { id: of, companyId, packet, invitedAt } = interview;
    const move = (amount: number, cause: Cause, at: number) => {
      const id = facts.set("lastId", (facts.get("lastId") ?? 0) + 1);
      const isAhead = (amount > 0 && at > now) || undefined;
      oldMovements(world).set(id, { id, purse: `company/${companyId}`, amount, cause, of, at, isAhead });
    };
    const end = envelopeEnd(interview);
    if (packet > 0) move(-packet, "envelope", invitedAt);
    if (packet > 0 && end !== null) move(packet, "envelopeBack", end);
  }
}

/** A company's 岚豆, orders and invoices become its administrator's, or where there is none those of whoever has paid. */
function pursesOfPeople(world: World): void {
  const { account, coins, facts, team } = world;
  const administrators = new Map<Owner, number>();
  for (const { id, recruiter } of account.accounts.look())
    if (recruiter?.role === "1") administrators.set(`company/${Number(recruiter.corporationId)}`, id);
  const ownerOf = (owner: Owner) =>
    owner.startsWith("user/") ? Number(owner.slice("user/".length)) : administrators.get(owner);
  const payerOf = (orderId = 0) => coins.orders.peek(orderId)?.userId;

  for (const { id } of coins.orders.look()) {
    const order = coins.orders.get(id) as Owned<Order>;
    if (order.owner) order.userId = ownerOf(order.owner) ?? order.userId;
    delete order.owner;
  }
  for (const { id } of coins.invoices.look()) {
    const invoice = coins.invoices.get(id) as Owned<Invoice>;
    if (invoice.owner) invoice.userId = ownerOf(invoice.owner) ?? payerOf(invoice.orderIds[0]) ?? 0;
    delete invoice.owner;
  }

  /** What each payer has put into a company without an administrator, and what no order tells of. */
  const left = new Map<Owner, { paid: Map<number, number>; rest: number }>();
  for (const { id } of coins.movements.look()) {
    const movement = coins.movements.get(id) as Owned<Movement>;
    const { purse, amount, of } = movement;
    if (!purse) continue;
    delete movement.purse;
    const payer = payerOf(of);
    const owner = ownerOf(purse);
    movement.userId = owner ?? payer ?? 0;
    if (owner !== undefined) continue;
    const company = left.get(purse) ?? { paid: new Map<number, number>(), rest: 0 };
    left.set(purse, company);
    if (payer !== undefined) company.paid.set(payer, (company.paid.get(payer) ?? 0) + amount);
    else {
      company.rest += amount;
      coins.movements.delete(id);
    }
  }
  for (const [company, { paid, rest }] of left) {
    const log = team.log.where("companyId", Number(company.slice("company/".length)));
    const last = log.findLast(({ event }) => event === Event.left);
    if (paid.size === 0 && last) paid.set(last.userId, 0);
    let more = rest;
    for (const [userId, has] of paid) {
      const amount = Math.max(more, -has);
      more -= amount;
      const id = facts.set("lastId", (facts.get("lastId") ?? 0) + 1);
      const cause = amount < 0 ? "purchase" : "deposit";
      if (amount !== 0) coins.movements.set(id, { id, userId, amount, cause, at: worldTime(world) });
    }
  }
}

/** A work address named whoever has added it, and so everybody could change it. */
function makersOfAddresses({ account, market }: World): void {
  for (const { id } of market.companies.look()) {
    const people = account.accounts.where("recruiter.corporationId", String(id));
    for (const address of market.companies.get(id)!.addresses as (WorkAddress & { createBy?: string })[]) {
      address.maker ??= people.find(({ nickName }) => nickName === address.createBy)?.id;
      delete address.createBy;
    }
  }
}

/** When somebody was last here stood with their logins alone. */
function lastSeenOfPeople({ account }: World): void {
  for (const { accountId, lastUsed } of account.sessions.look()) {
    const person = account.accounts.get(accountId);
    if (person) person.lastSeen = Math.max(person.lastSeen ?? 0, lastUsed);
  }
}

/** Orders that nobody paid stayed for ever. */
function endsOfOrders({ coins }: World): void {
  for (const { id, paidAt } of coins.orders.look())
    coins.orders.get(id)!.ends = paidAt === null ? Date.now() + 30 * DAY : null;
}

/** Days of the statistics lay by company. */
function daysByDate({ statistics: { days } }: World): void {
  for (const [key, one] of days.entries()) {
    if (key === keyOf(one)) continue;
    days.delete(key);
    days.set(keyOf(one), one);
  }
}

/** A movement made ahead of its time said so, but not to whom it comes. */
function ownersOfWhatComes({ coins }: World): void {
  for (const [key, one] of coins.movements.entries()) {
    if (!("isAhead" in one)) continue;
    const { isAhead, ...movement } = one;
    coins.movements.set(key, isAhead ? { ...movement, ahead: one.userId } : movement);
  }
}

/** Nobody paid the red envelopes that people had earned. */
function envelopesToBePaid(world: World, _: string, { earnings }: OldTables): void {
  const { coins, facts, interviews } = world;
  const at = worldTime(world);
  const owe = (id: number, userId: number, amount: number) =>
    coins.payouts.set(id, { id, userId, amount, number: numberFor(id, at), state: "earned", at });
  for (const { id, jobSeekerId, packet, signedInAt } of interviews.interviews.look())
    if (packet > 0 && signedInAt !== null) owe(id, jobSeekerId, packet);
  for (const [userId, amount] of earnings.entries()) {
    owe(facts.set("lastId", (facts.get("lastId") ?? 0) + 1), Number(userId), amount);
    earnings.delete(userId);
  }
}

/** A code was sent again and again. Whoever has one asks for another. */
function codesInTheirTexts({ account: { codes } }: World): void {
  for (const [id] of codes.entries()) codes.delete(id);
}

/** Whoever had cancelled their account seemed to come and go, as sample people do. */
function absenceOfWhoIsGone({ account: { accounts } }: World): void {
  for (const id of accounts.keysWhere("status", 0, 0)) accounts.get(id)!.lastSeen = 0;
}

/** To whom a card has shown its post stood there for each day, for ever. */
function countsOnCards({ props: { exposed, uses } }: World): void {
  for (const [key, { useId, seenBy, at }] of exposed.entries()) {
    const use = uses.get(useId);
    if (use) countShown(use, day(at), !exposed.has(`${useId}/${seenBy}`));
    exposed.delete(key);
    exposed.set(`${useId}/${seenBy}`, { useId, seenBy, at });
  }
}

/** Only its newest message told when something was last said in a chat. */
function timesOfChats({ chat: { chats, messages } }: World, _: string, __: OldTables, store: Store): void {
  const newestOf = ({ id, count }: DeepReadonly<Chat>) => `${id}-${count - 1}`;
  for (let place = Number.MAX_SAFE_INTEGER; place > 0; ) {
    const some = chats.readBefore(place, 2_000);
    place = some.at(-1)?.[0] ?? 0;
    messages.bring(some.map(([, key]) => newestOf(chats.peek(key)!)));
    for (const [, key] of some) {
      const chat = chats.get(key)!;
      chat.lastAt = messages.peek(newestOf(chat))?.time ?? 0;
      noteWaiting(chat);
    }
    store.commit(); // all of them at once would fill the memory
  }
}

/** Complaints were about whoever had somebody's last number. */
function numbersWithComplaints({ support }: World): void {
  for (const { respondentId: userId, gone, at } of support.complaints.look())
    if (gone) support.formerNumbers.set(`${gone.phone}/${userId}`, { phone: gone.phone, userId, isOwn: true, at });
}

/** A complaint about somebody who did not come held up no red envelope; nor was anybody asked to confirm a sign-in. */
function absencesInInterviews({ chat, coins, interviews, support }: World): void {
  for (const { typeId, interviewId, userId, respondentId } of support.complaints.peekWhere("status", 0)) {
    if (typeId !== Category.noShow) continue;
    const interview = interviews.interviews.get(interviewId ?? 0);
    const isPaid = coins.payouts.peek(interviewId ?? 0)?.state === "paid";
    if (interview?.recruiterId === userId) interview.absence = isPaid ? "settled" : "claimed";
    const side = chat.chats.get(chat.pairs.peek(`${respondentId}/${userId}`) ?? 0)?.sides[2];
    if (side?.isBlocking) side.isReported = true;
  }
  for (const payout of coins.payouts.where("state", "earned")) payout.remindAt = payout.at + 3 * DAY;
}

/** What people had replaced or removed was kept: after a day all of theirs goes that nothing shows. */
function filesToLookAt({ storage: { objects } }: World): void {
  for (const folder of ["head", "license", "resume"])
    for (const key of objects.keysWith("owner", "", `${folder}/`, `${folder}0`)) // which follows "/"
      objects.get(key)!.unusedSince ??= Date.now();
}

/** Who was blocked read every new number and WeChat. */
function whatTheBlockedKnow(world: World): void {
  const { chats } = world.chat;
  for (const id of new Set(
    ["sides.1.isBlocking", "sides.2.isBlocking"].flatMap((mark) =>
      chats.keysWhere<string>(mark, 1 as never, 1 as never),
    ),
  )) {
    const chat = chats.get(id)!;
    for (const dignity of [1, 2] as const) {
      const side = chat.sides[dignity];
      if (!side.isBlocking) continue;
      side.isBlocking = false;
      setBlock({ world }, chat, dignity, true);
    }
  }
}

/** Nothing where its process was killed while it was written. */
function readLine(line: string) {
  try {
    return JSON.parse(line);
  } catch {
    return [];
  }
}

function follow(saved: Records, path: string[], value: unknown[]): void {
  let table = saved;
  for (const name of path.slice(0, -1)) {
    table[name] ??= {};
    table = table[name] as Records;
  }
  const key = path.at(-1) ?? "";
  if (value.length === 0) delete table[key];
  else table[key] = value[0];
}
