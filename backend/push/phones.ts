import { generateRequestDetails, generateVAPIDKeys, getVapidHeaders } from "web-push";
import { Dignity } from "../../src/shared/codes.ts";
import type { PhoneNotice } from "../../src/shared/phone_notice.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import { HOUR, MINUTE } from "../clock.ts";
import { EVERY_NAME, type Message } from "../im/hub.ts";
import { type Backend, LOGIN_LASTS, report } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import { EVERYBODY } from "../support/world.ts";
import { PushServices } from "./push_services.ts";
import type { Due, Subscription } from "./world.ts";

/** An app that runs takes news within this time, and shows them by itself if it isn't in sight: then nothing is pushed. */
const PATIENCE = 1_500;
/** After each failure. The first ones are for calls, which ring for a minute. */
const WAITS = [5_000, 15_000, 30_000, 5 * MINUTE, 30 * MINUTE, 2 * HOUR];
/** After an error of the server's own, as on a full disk. */
const REST = MINUTE;
/** What goes to everybody leaves others half of each service's room, and takes so many phones at a time. */
const [SHARE, PORTION] = [0.5, 50];
/** Services take signatures for a day. */
const SIGNED_FOR = 12 * HOUR;
/** In letters: services take 4,096 bytes. */
const LONGEST = 120;

/** Numbers of phones, identity cards and bank accounts, and codes: whoever is near reads what a locked phone shows. */
const PRIVATE = new RegExp(
  [
    /(?<!\d)(?:1[3-9]\d(?:[ -]?\d{4}){2}|0\d{2,3}[ -]?\d{7,8}|[48]00[ -]?\d{3}[ -]?\d{4}|\d{15,19}x?|(?:\d{4} ){3}\d{3,7})(?!\d)/,
    /(?<=验证码\D{0,4})\d{4,8}|\d{4,8}(?=\D{0,4}验证码)/,
  ]
    .map(({ source }) => source)
    .join("|"),
  "gi",
);

const short = (text: string) => {
  const plain = text.replace(/\s+/g, " ").replace(/[０-９]/g, (digit) => digit.normalize("NFKC"));
  const letters = [...plain.replace(PRIVATE, "***")];
  return letters.length > LONGEST ? `${letters.slice(0, LONGEST).join("")}…` : letters.join("");
};

export interface Told extends Pick<Due, "dignity" | "message">, Pick<PhoneNotice, "about" | "title" | "body"> {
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
 * there as it is sent: a server that ends in the middle sends nothing twice, and the next one goes on.
 */
export class Phones {
  private readonly services = new PushServices();
  /** The logins whose app has taken the latest news, which have this number, by what they are about. */
  private readonly offers = new Map<string, { n: number; takenBy: Set<string> }>();
  private readonly signatures = new Map<string, { at: number; headers: Record<string, string> }>();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private wakesAt = Number.POSITIVE_INFINITY;
  /** Whether somebody has yet to read a message, and nothing newer was said. The chats set these two. */
  isNews: (message: string) => boolean = () => true;
  unreadOf: (owner: DeepReadonly<Account>, dignity: Dignity) => number | undefined = () => undefined;

  constructor(private readonly backend: Pick<Backend, "world" | "store" | "clock" | "im">) {
    const { keys } = this.data;
    if (!keys.has("own")) keys.set("own", generateVAPIDKeys());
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

  /** Sends an event to all apps of somebody, or of `EVERYBODY`, and tells those who have none in sight. */
  tell(to: Pick<Account, "id" | "hxUname"> | typeof EVERYBODY, event: Message, told: Told | null): void {
    const { im, store, clock } = this.backend;
    const [accountId, name] = to === EVERYBODY ? [EVERYBODY, EVERY_NAME] : [to.id, to.hxUname];
    if (!told) return void im.push(name, event);
    const { about, dignity, message, lasts } = told;
    const notice = { about, id: message, title: short(told.title), body: short(told.body) };
    const shown = { notice, dignity };
    // The system's notices may name people, who may cancel their account: they have a table of their own.
    const n = message ? im.push(name, { ...event, ...shown }) : im.push(name, event, shown);
    if (to !== EVERYBODY && this.data.subscriptions.count("accountId", accountId) === 0) return;
    const now = clock.now();
    const key = `${accountId}/${about}`;
    this.data.due.set(key, { accountId, dignity, notice, message, next: now + PATIENCE, until: now + lasts });
    this.offers.set(key, { n, takenBy: new Set() });
    store.afterCommit(() => this.wake(PATIENCE));
  }

  private wake(after: number): void {
    const at = Date.now() + after;
    if (at >= this.wakesAt) return;
    clearTimeout(this.timer);
    this.wakesAt = at;
    this.timer = setTimeout(() => {
      this.wakesAt = Number.POSITIVE_INFINITY;
      if (this.backend.store.isOpen) void this.sendDue();
    }, after).unref();
  }

  private wakeForNext(): void {
    const { store, clock } = this.backend;
    const [first] = store.select<{ next: number | null }>("SELECT min(body ->> '$.next') AS next FROM dueNotices");
    if (first?.next) this.wake(Math.min(Math.max(first.next - clock.now(), 0), HOUR)); // a timer of weeks ends at once
  }

  private async sendDue(): Promise<void> {
    try {
      await this.backend.store.transaction(() => {
        const sendings = this.takeDue();
        this.backend.store.afterCommit(() => {
          for (const one of sendings) void this.send(one).catch((error) => report("notices for phones", error));
        });
        return true;
      }, "phones");
      this.wakeForNext();
    } catch (error) {
      report("notices for phones", error);
      this.wake(REST);
    }
  }

  /** Some of what can be sent now. Nobody else will send it. */
  private takeDue(): Sending[] {
    const { due } = this.data;
    const now = this.backend.clock.now();
    const unread = new Map<string, number | undefined>();
    const found: Sending[] = [];
    for (const key of due.expired("next", now)) {
      const one = due.get(key)!;
      const takenBy = this.offers.get(key)?.takenBy;
      due.delete(key);
      this.backend.store.afterCommit(() => due.has(key) || this.offers.delete(key));
      if (one.until < now || (one.message && !this.isNews(one.message))) continue;
      for (const [endpoint, to] of this.phonesFor(key, one)) {
        const reader = this.readerOf(endpoint, to, one);
        if (!reader || takenBy?.has(to.token)) continue;
        const wait = this.services.waitFor(endpoint);
        if (wait > 0) due.set(keyFor(key, endpoint), { ...one, endpoint, next: now + wait });
        else {
          const { owner, dignity } = reader;
          const whose = `${owner.id}/${dignity}`;
          if (one.accountId !== EVERYBODY && !unread.has(whose)) unread.set(whose, this.unreadOf(owner, dignity));
          found.push({ key, due: { ...one, notice: { ...one.notice, unread: unread.get(whose) } }, endpoint, to });
        }
      }
    }
    return found;
  }

  /** What goes to everybody comes back until it has reached them all. */
  private phonesFor(key: string, one: Due): [endpoint: string, to: DeepReadonly<Subscription>][] {
    const { subscriptions, due } = this.data;
    if (one.endpoint) {
      const to = subscriptions.peek(one.endpoint);
      return to ? [[one.endpoint, to]] : [];
    }
    if (one.accountId !== EVERYBODY) return subscriptions.entriesWhere("accountId", one.accountId);
    const next = subscriptions.readAfter(one.after ?? 0, PORTION);
    const fits = next.findIndex(([, endpoint]) => this.services.waitFor(endpoint, SHARE) > 0);
    const some = fits < 0 ? next : next.slice(0, fits);
    const after = some.at(-1)?.[0] ?? one.after;
    if (next.length > 0) due.set(key, { ...one, after, next: this.backend.clock.now() + (fits === 0 ? 500 : 0) });
    return some.map(([, endpoint]) => [endpoint, subscriptions.peek(endpoint)!]);
  }

  /** Nothing reaches a phone once its login is over. */
  private readerOf(endpoint: string, { token, accountId }: DeepReadonly<Subscription>, { dignity }: Due) {
    const { accounts, sessions } = this.backend.world.account;
    const [session, owner] = [sessions.peek(token), accounts.peek(accountId)];
    const isOver = !session || this.backend.clock.now() - session.lastUsed > LOGIN_LASTS;
    if (isOver || owner?.status !== AccountStatus.active) {
      this.data.subscriptions.delete(endpoint);
      return undefined;
    }
    const isDisabled = session.dignity === Dignity.recruiter && owner.recruiter?.disabledAt;
    const isMeant = !isDisabled && (dignity === null || dignity === session.dignity);
    return isMeant ? { owner, dignity: session.dignity } : undefined;
  }

  private async send({ key, due, endpoint, to }: Sending): Promise<void> {
    const outcome = await this.services.send(endpoint, this.pack(due, endpoint, to));
    if (outcome === "taken") return;
    await this.backend.store.transaction(() => {
      if (outcome === "gone") this.data.subscriptions.delete(endpoint);
      else this.tryAgain(key, due, endpoint);
      return true;
    }, "phones");
  }

  private pack({ notice, until }: Due, endpoint: string, { keys, site }: DeepReadonly<Subscription>) {
    const { headers, body } = generateRequestDetails({ endpoint, keys }, JSON.stringify(notice), {
      vapidDetails: null as never, // signed by the headers
      headers: this.signatureFor(new URL(endpoint).origin, site),
      TTL: Math.max(0, Math.round((until - this.backend.clock.now()) / 1000)),
      urgency: "high",
      topic: notice.about, // what waits for a phone that is off gives way to the next one, too
    });
    return { headers: headers as Record<string, string>, body: new Uint8Array(body!) };
  }

  /** Signing takes longer than all the rest. */
  private signatureFor(service: string, site: string): Record<string, string> {
    const whose = `${service} ${site}`;
    const known = this.signatures.get(whose);
    if (known && Date.now() - known.at < SIGNED_FOR) return known.headers;
    const { publicKey, privateKey } = this.keys;
    const expires = Math.floor((Date.now() + 2 * SIGNED_FOR) / 1000) - 60;
    const headers = { ...getVapidHeaders(service, site, publicKey, privateKey, "aes128gcm", expires) };
    this.signatures.set(whose, { at: Date.now(), headers });
    return headers;
  }

  private tryAgain(key: string, one: Due, endpoint: string): void {
    const { due } = this.data;
    const failures = (one.failures ?? 0) + 1;
    const next = this.backend.clock.now() + (WAITS[failures - 1] ?? Number.POSITIVE_INFINITY);
    if (next > one.until || due.has(key.split(" ")[0]!)) return; // the next one tells more
    due.set(keyFor(key, endpoint), { ...one, endpoint, failures, next });
    this.backend.store.afterCommit(() => this.wakeForNext());
  }
}

/** Of what goes to one address alone, by that of what went to all. */
const keyFor = (key: string, endpoint: string) => `${key.split(" ")[0]} ${endpoint}`;
