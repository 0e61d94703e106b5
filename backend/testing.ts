import { copyFileSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { afterEach, expect, vi } from "vitest";
import { CHANGING_GETS } from "../src/shared/changing_gets.ts";
import type { Dignity } from "../src/shared/codes.ts";
import { quote } from "../src/shared/sentence.ts";
import { openSession } from "./account/accounts.ts";
import type { Account } from "./account/world.ts";
import { type BackendOptions, createBackend } from "./app.ts";
import { DAY, day, MINUTE } from "./clock.ts";
import type { Backend } from "./kit.ts";
import { dictionaries } from "./reference/dictionaries.ts";
import { Store } from "./store/store.ts";
import type { DeepReadonly } from "./store/table.ts";
import { makeWorld } from "./testing_world.ts";

const opened: Store[] = [];
afterEach(() => {
  for (const store of opened.splice(0)) {
    expectAllStored(store);
    expectQuoted(store);
    expectAbout(store);
  }
});

/** By the time at which they begin; the usual one has been made for the whole run. */
const sampleWorlds = new Map<number | undefined, string>([[undefined, process.env.SAMPLE_WORLD!]]);

function sampleWorld(now?: () => number): string {
  const time = now?.();
  const known = sampleWorlds.get(time);
  if (known) return known;
  const file = join(dirname(process.env.SAMPLE_WORLD!), `${crypto.randomUUID()}.sqlite`); // goes when the run ends
  makeWorld(file, now);
  sampleWorlds.set(time, file);
  return file;
}

/** A back end with the sample people, who are made once for all tests of a file that begin at one time. */
export function newBackend(options: Omit<BackendOptions, "store"> = {}) {
  const file = join(tmpdir(), `${crypto.randomUUID()}.sqlite`);
  copyFileSync(sampleWorld(options.now), file);
  const store = new Store(file, false);
  rmSync(file); // it stays for as long as it is open
  opened.push(store);
  return createBackend({ store, standIns: true, ...options });
}

/** The people of one day, for tests that look for some of them: others live there on other days. */
export const oneTown = () => tryOut(newBackend({ now: () => Date.parse("2026-12-28T10:00") }));

/** Moves the clock to ten tomorrow morning, where a test needs a whole day: neither that nor its month ends meanwhile. */
export const goToMorning = ({ clock }: Pick<Backend, "clock">): void =>
  clock.advance(Date.parse(`${day(clock.now() + DAY)}T10:00`) - clock.now());

/** An empty folder, which goes when the run ends. */
export const newFolder = (): string => mkdtempSync(join(dirname(process.env.SAMPLE_WORLD!), "folder-"));

/** A data folder with the sample people. */
export function sampleFolder(): string {
  const folder = newFolder();
  copyFileSync(sampleWorld(), join(folder, "data.sqlite"));
  return folder;
}

/** Nobody stores what was changed in a record that was only looked at. */
function expectAllStored(store: Store): void {
  store.commit();
  type Inside = { records: Map<string, unknown>; prepare: Store["prepare"] };
  const { tables } = store as unknown as { tables: Map<string, Inside> };
  for (const [name, { records, prepare }] of tables) {
    const stored = prepare(`SELECT key, body FROM "${name}"`).raw().all() as [string, string][];
    const lost = stored.filter(([key, body]) => records.has(key) && JSON.stringify(records.get(key)) !== body);
    expect(
      lost.map(([key]) => [key, records.get(key)]),
      `changed in ${name}, but not stored`,
    ).toEqual([]);
  }
}

/** What the app has said to anybody, but for what the operator has written. */
const SAID = `SELECT concat_ws(' ', body ->> '$.title', body ->> '$.content', body ->> '$.people') AS text
  FROM notices WHERE body ->> '$.isWritten' IS NULL UNION SELECT body ->> '$.text' FROM texts`;
/** What people have called themselves, their companies and their posts. */
const NAMES = `SELECT body ->> '$.nickName' AS text FROM accounts UNION SELECT body ->> '$.recruiter.outName' FROM accounts
  UNION SELECT body ->> '$.recruiter.company.realName' FROM accounts UNION SELECT body ->> '$.name' FROM companies
  UNION SELECT body ->> '$.abbreviation' FROM companies UNION SELECT body ->> '$.title' FROM posts`;

/** What people call themselves, and the notices that don't say whom they quote. */
const PEOPLE = `SELECT id, name FROM (SELECT key + 0 AS id, body ->> '$.nickName' AS name FROM accounts
  UNION SELECT key + 0, body ->> '$.recruiter.outName' FROM accounts
  UNION SELECT key + 0, body ->> '$.recruiter.company.realName' FROM accounts) WHERE name <> ''`;
const UNCLAIMED = `SELECT body ->> '$.userId' AS reader, concat_ws(' ', body ->> '$.title', body ->> '$.content') AS text
  FROM notices WHERE body ->> '$.isWritten' IS NULL AND json_type(body, '$.about') IS NULL`;

/** What the app says itself: without what it quotes. */
export const ownWords = (said: string): string => said.replace(/“[^“”]*”/g, "“”");

/** In what the app says, people's words stand within marks: whatever a test has it say is looked through for their names. */
function expectQuoted(store: Store): void {
  const all = (sql: string) => store.select<{ text: string | null }>(sql).flatMap(({ text }) => text ?? []);
  const said = all(SAID).map(ownWords);
  const whole = said.join("\n");
  const own = new Set([...dictionaries.values()].flat().map(({ name }) => name)); // a post may be called as a duty is
  const names = new Set(all(NAMES).flatMap((name) => name.split(/[“”]/))); // some try to end the marks
  const found = [...names].filter((name) => name.length > 1 && !own.has(name) && whole.includes(name));
  expect(found, `said without \`quote\`: ${said.find((text) => text.includes(found[0] ?? ""))}`).toEqual([]);
}

/** Whoever is quoted in a notice can be taken back: `about` says who that is, or null where their name is to stay. */
function expectAbout(store: Store): void {
  const people = store.select<{ id: number; name: string }>(PEOPLE).map(({ id, name }) => ({ id, name: quote(name) }));
  const lacking = store.select<{ reader: number; text: string }>(UNCLAIMED).filter(({ reader, text }) => {
    const own = new Set(people.flatMap(({ id, name }) => (id === reader ? name : [])));
    return people.some(({ name }) => text.includes(name) && !own.has(name));
  });
  expect(lacking, "quotes somebody without `about`").toEqual([]);
}

/** A small one: the storage keeps no picture that can't be read. Drawn anew it stays the same. */
export const PICTURE = new Uint8Array(
  Buffer.from(
    "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAACXBIWXMAAAPoAAAD6AG1e1JrAAAADElEQVQImWM4Y2wMAAMBATOR31alAAAAAElFTkSuQmCC",
    "base64",
  ),
);

export interface Envelope {
  code: number;
  msg: string;
  // biome-ignore lint/suspicious/noExplicitAny: tests look into whatever came back
  data: any;
}

/** Whoever has that phone number. By their id it is `world.account.accounts.get(id)`. */
export const accountOf = ({ world }: Pick<Backend, "world">, phone: string): Account =>
  world.account.accounts.where("phone", phone)[0]!;

/** What a phone of somebody's says to the message service as it signs in. */
export const imLogin = (
  backend: Backend,
  { id, hxUname: name, hxPass: password }: DeepReadonly<Account>,
  heard?: unknown,
) => JSON.stringify({ type: "login", name, password, token: openSession(backend, id, 1), heard });

/** What stands in a section of the desk, as it is read there, and a hand for its buttons. */
export function deskEntries({ desk, store }: Pick<Backend, "desk" | "store">, section: string, sought?: string) {
  store.commit(); // nothing else is listed
  const entries = desk.find(({ id }) => id === section)!.entries(sought);
  return entries.map(({ id, read }) => {
    const details = read();
    const press = (label: string, text = "", choice?: string) => {
      const { choices, run } = details.actions!.find((action) => action.label === label)!;
      return run(text, choice ?? choices?.[0]); // as in a browser
    };
    const { facts = [], quotes = [] } = details;
    const text = [...facts, ...quotes.map(({ words }) => words)].filter(Boolean).join("\n");
    return { id, ...details, text, files: quotes.flatMap(({ files = [] }) => files), press };
  });
}

/** A back end, one of its own unless a test has another, with the hands to call it. */
export function tryOut(backend = newBackend()) {
  /** `from` says of which device and address it comes, where that matters. */
  const call = async (method: string, path: string, body?: unknown, token = "", from = {}): Promise<Envelope> => {
    const isChange = method !== "GET" || CHANGING_GETS.test(path);
    const request = new Request(`http://localhost/vl-api${path}`, {
      method,
      headers: { Velmora: token, ...(isChange && { "Idempotency-Key": crypto.randomUUID() }), ...from },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    return (await backend.fetch(request)).json();
  };

  /** The newest code that arrived on a phone. */
  const codeOn = (phone: string) => backend.world.account.texts.where("phone", phone).at(-1)?.code ?? "";

  /** Signs in by SMS code; answers the token. */
  const signIn = async (phone: string, dignity: Dignity): Promise<string> => {
    backend.clock.advance(MINUTE);
    const { data } = await call("POST", "/login/phone", { client: "app", dignity, phone });
    const typed = { encryptedData: data.v, smscode: codeOn(phone), isMine: 1 }; // also after months
    const reply = await call("POST", "/login/checkcode", typed);
    return reply.data;
  };

  /** The same, and the hands to call as that person. */
  const phoneOf = async (phone: string, dignity: Dignity) => {
    const token = await signIn(phone, dignity);
    return { token, call: (method: string, path: string, body?: unknown) => call(method, path, body, token) };
  };

  /** The desk as somebody sees it now, who may press its buttons later: each is named by its place, "section/entry/label". */
  const atDesk = async (query = "") => {
    const desk = async (init?: RequestInit) => backend.fetch(new Request(`http://localhost/desk${query}`, init));
    const page = await (await desk()).text();
    const press = async (place: string, fields: Record<string, string> = {}, headers = {}) => {
      const [form = ""] = page.split(`value="${place}"`)[1]?.split("</form>") ?? [];
      const [, seen = ""] = /name="seen" value="(.*?)"/.exec(form) ?? [];
      const [, at = ""] = /name="at" value="(.*?)"/.exec(form) ?? [];
      const [, choice = ""] = /<option>(.*?)</.exec(form) ?? []; // the first, as in a browser
      const body = new URLSearchParams({ action: place, seen, at, choice, ...fields });
      const reply = await desk({ method: "POST", headers, body });
      if (reply.status === 303) return "";
      const { data, msg } = (await reply.json()) as Envelope;
      return (data?.question ?? msg) as string; // a question where `fields` have `asks`
    };
    return { page, press };
  };

  return { ...backend, call, codeOn, signIn, phoneOf, atDesk };
}

const ODD = [null, {}, [], [{}], "", "x", -1, 1.5, 9e15, 1e300, true, "__proto__", "constructor"];

/** What no app would send: these keys with every odd value, beside what has to be right to get any further. */
export const oddBodies = (keys: string, right: object = {}) =>
  ODD.map((value) => ({ ...Object.fromEntries(keys.split(" ").map((key) => [key, value])), ...right }));

/** Asks each of the routes with each of the bodies: all are answered, and none breaks anything. */
export async function askOddly(
  { call }: Pick<ReturnType<typeof tryOut>, "call">,
  routes: readonly { method: string; path: string }[],
  bodies: readonly unknown[],
  tokens: readonly string[],
): Promise<void> {
  const failed = vi.spyOn(console, "error");
  for (const { method, path } of routes) {
    for (const body of bodies) {
      const query = new URLSearchParams(Object.entries(body ?? {}).map(([key, value]) => [key, String(value)]));
      const address = `${path.replace(/:\w+({.*})?/g, "__proto__")}?${method === "GET" ? query : ""}`;
      for (const token of tokens) {
        const { code, msg } = await call(method, address, method === "GET" ? undefined : body, token);
        expect(typeof code, `${method} ${path} ${msg}`).toBe("number");
      }
    }
  }
  expect(failed.mock.calls).toEqual([]);
  failed.mockRestore();
}
