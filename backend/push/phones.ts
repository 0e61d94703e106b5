import { generateRequestDetails, generateVAPIDKeys } from "web-push";
import { Dignity } from "../../src/shared/codes.ts";
import type { PhoneNotice } from "../../src/shared/phone_notice.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import { HOUR, MINUTE } from "../clock.ts";
import { type Backend, LOGIN_LASTS, report } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import { EVERYBODY } from "../support/world.ts";
import { PushServices } from "./push_services.ts";
import type { Due, Subscription } from "./world.ts";

/** An app that runs takes news within this time, and shows them by itself if it isn't in sight: then nothing is pushed. */
const PATIENCE = 1_500;
/** After each failure. */
const WAITS = [MINUTE, 5 * MINUTE, 30 * MINUTE, 2 * HOUR];
/** In letters: services take 4,096 bytes. */
const LONGEST = 120;

/** Numbers of phones, identity cards and bank accounts, and codes: whoever is near reads what a locked phone shows. */
const PRIVATE = /(?<!\d)(?:\d(?:[ -]?\d){10,}x?|[48]00[ -]?\d{3}[ -]?\d{4})|(?<=码\D{0,4})\d{4,8}/gi;

const short = (text: string) => {
  const letters = [...text.replace(/\s+/g, " ").replace(PRIVATE, "***")];
  return letters.length > LONGEST ? `${letters.slice(0, LONGEST).join("")}…` : letters.join("");
};

interface News extends Pick<Due, "dignity" | "message">, Pick<PhoneNotice, "about" | "title" | "body"> {
  /** In milliseconds: later it is news no more. */
  lasts: number;
}

interface Sending {
  key: string;
  due: Due;
  endpoint: string;
  to: DeepReadonly<Subscription>;
}

/**
 * Tells people of news while they don't have the app in sight. What is to be told is stored together with the news itself, and taken from
 * there before it is sent: a server that ends in the middle sends nothing twice.
 */
export class Phones {
  private readonly services = new PushServices();
  /** The logins whose app has taken the latest news, by what that is about. */
  private readonly offers = new Map<string, { n: number; takenBy: Set<string> }>();
  private count = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private wakesAt = Number.POSITIVE_INFINITY;
  /** Whether somebody has yet to read a message, and nothing newer was said. The chats set these two. */
  isNews: (message: string) => boolean = () => true;
  unreadOf: (owner: DeepReadonly<Account>, dignity: Dignity) => number | undefined = () => undefined;

  constructor(private readonly backend: Backend) {
    const { subscriptions, due, keys } = this.data;
    if (!keys.has("own")) keys.set("own", generateVAPIDKeys());
    backend.onAccountDeleted.push(({ id }) => {
      subscriptions.deleteWhere("accountId", id);
      due.deleteWhere("accountId", id);
    });
    backend.im.onTaken = (token, n) => {
      for (const offer of this.offers.values()) if (offer.n === n) offer.takenBy.add(token);
    };
    this.wakeForNext(); // what was left when the server ended
  }

  private get data() {
    return this.backend.world.push;
  }

  private get keys() {
    return this.data.keys.peek("own")!;
  }

  /** By which browsers know who may send them something. */
  get publicKey(): string {
    return this.keys.publicKey;
  }

  /** Tells somebody, or `EVERYBODY`. */
  tell(to: Pick<Account, "id" | "hxUname"> | typeof EVERYBODY, news: News): void {
    const { im, store, clock } = this.backend;
    const { subscriptions, due } = this.data;
    const { about, dignity, message, lasts } = news;
    const accountId = to === EVERYBODY ? EVERYBODY : to.id;
    const notice = { about, title: short(news.title), body: short(news.body) };
    const key = `${accountId}/${about}`;
    const isPushed = to === EVERYBODY || subscriptions.count("accountId", accountId) > 0;
    const now = clock.now();
    if (isPushed) due.set(key, { accountId, dignity, notice, message, next: now + PATIENCE, until: now + lasts });
    store.afterCommit(() => {
      const n = ++this.count;
      if (isPushed) {
        this.offers.set(key, { n, takenBy: new Set() });
        this.wake(PATIENCE);
      }
      if (to !== EVERYBODY) im.offer(to.hxUname, { n, dignity, notice });
    });
  }

  private wake(after: number): void {
    const at = Date.now() + after;
    if (at >= this.wakesAt) return;
    clearTimeout(this.timer);
    this.wakesAt = at;
    this.timer = setTimeout(() => {
      this.wakesAt = Number.POSITIVE_INFINITY;
      if (this.backend.store.isOpen) void this.sendDue().catch((error) => report("notices for phones", error));
    }, after).unref();
  }

  private wakeForNext(): void {
    const { store, clock } = this.backend;
    const [first] = store.select<{ next: number | null }>("SELECT min(body ->> '$.next') AS next FROM dueNotices");
    if (first?.next) this.wake(Math.max(first.next - clock.now(), 0));
  }

  private async sendDue(): Promise<void> {
    let sendings: Sending[] = [];
    await this.backend.store.transaction(() => {
      sendings = this.takeDue();
      return true;
    }, "phones");
    for (const one of sendings) void this.send(one).catch((error) => report("notices for phones", error));
    this.wakeForNext();
  }

  /** Some of what is to be sent now. Nobody else will send it. */
  private takeDue(): Sending[] {
    const { due, subscriptions } = this.data;
    const now = this.backend.clock.now();
    const found: Sending[] = [];
    for (const key of due.expired("next", now)) {
      const one = due.get(key)!;
      const takenBy = this.offers.get(key)?.takenBy;
      due.delete(key);
      this.offers.delete(key);
      if (one.until < now || (one.message && !this.isNews(one.message))) continue;
      const { accountId, again } = one;
      const theirs =
        accountId === EVERYBODY ? subscriptions.entries() : subscriptions.entriesWhere("accountId", accountId);
      for (const [endpoint, to] of theirs) {
        if (again && again.endpoint !== endpoint) continue;
        if (this.isFor(endpoint, to, one) && !takenBy?.has(to.token)) found.push({ key, due: one, endpoint, to });
      }
    }
    return found;
  }

  /** Nothing reaches a phone once its login is over. */
  private isFor(endpoint: string, { token, accountId }: DeepReadonly<Subscription>, { dignity, notice }: Due): boolean {
    const { accounts, sessions } = this.backend.world.account;
    const [session, owner] = [sessions.peek(token), accounts.peek(accountId)];
    const isOver = !session || this.backend.clock.now() - session.lastUsed > LOGIN_LASTS;
    if (isOver || owner?.status !== AccountStatus.active) {
      this.data.subscriptions.delete(endpoint);
      return false;
    }
    if (dignity !== null && dignity !== session.dignity) return false;
    if (dignity !== null) notice.unread = this.unreadOf(owner, dignity);
    return session.dignity === Dignity.jobSeeker || !owner.recruiter?.disabledAt;
  }

  private async send({ key, due, endpoint, to }: Sending): Promise<void> {
    const outcome = await this.services.send(endpoint, () => this.pack(due, endpoint, to));
    if (outcome === "taken") return;
    await this.backend.store.transaction(() => {
      if (outcome === "gone") this.data.subscriptions.delete(endpoint);
      else this.tryAgain(key, due, endpoint);
      return true;
    }, "phones");
  }

  private pack({ notice, until }: Due, endpoint: string, { keys, site }: DeepReadonly<Subscription>) {
    const { headers, body } = generateRequestDetails({ endpoint, keys }, JSON.stringify(notice), {
      vapidDetails: { subject: site, ...this.keys },
      TTL: Math.max(0, Math.round((until - this.backend.clock.now()) / 1000)),
      urgency: "high",
      topic: notice.about, // what waits for a phone that is off gives way to the next one, too
    });
    return { headers: headers as Record<string, string>, body: new Uint8Array(body!) };
  }

  private tryAgain(key: string, one: Due, endpoint: string): void {
    const failures = (one.again?.failures ?? 0) + 1;
    const next = this.backend.clock.now() + (WAITS[failures - 1] ?? Number.POSITIVE_INFINITY);
    const [about = ""] = key.split(" ");
    if (next > one.until || this.data.due.has(about)) return; // the next one tells more
    this.data.due.set(`${about} ${endpoint}`, { ...one, next, again: { endpoint, failures } });
    this.backend.store.afterCommit(() => this.wake(next - this.backend.clock.now()));
  }
}
