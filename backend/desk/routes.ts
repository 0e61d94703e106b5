import { createHash } from "node:crypto";
import { type Context, Hono } from "hono";
import { html } from "hono/html";
import { quote } from "../../src/shared/sentence.ts";
import { failedTexts } from "../account/sms.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { type Backend, ok, refuse } from "../kit.ts";
import { TOWN } from "../reference/areas.ts";
import { drawQrCode } from "../storage/qr_code.ts";
import { roomFor } from "../store/health.ts";
import { hasContacts } from "../support/contacts.ts";
import { SCRIPT, STYLE } from "./page.ts";
import type { DeskAction, DeskDetails, DeskEntry, DeskSection, Quote } from "./sections.ts";

/** Entries that are shown of each section; the rest is counted. */
const SHOWN = 50;
/** Entries of one account or company before those of others. */
const IN_FRONT = 5;

/** In bytes: of the room on the disk the desk tells in such steps, as it is drawn anew with each. */
const STEP = 100 * 1024 * 1024;
/** Below that it does, well before backups and uploads stop. */
const LITTLE = 10 * STEP;

function inTurn(entries: DeskEntry[]): DeskEntry[] {
  const counts = new Map<number, number>();
  const behind = new Set<DeskEntry>();
  for (const one of entries) {
    if (!one.by) continue;
    const count = (counts.get(one.by) ?? 0) + 1;
    counts.set(one.by, count);
    if (count > IN_FRONT) behind.add(one);
  }
  return [...entries.filter((one) => !behind.has(one)), ...behind];
}

const linesOf = ({ facts = [] }: DeskDetails): string => facts.filter(Boolean).join("\n");

/** A hash of what the operator sees: a button does nothing if the entry has changed since. */
const markOf = ({ title, facts, quotes }: DeskDetails, { restsOn = [title, facts, quotes] }: DeskAction): string =>
  createHash("sha256").update(JSON.stringify(restsOn)).digest("base64url");
/** The same for a button above a list: a press whose answer got lost may be sent again by the browser itself. */
const markOfAll = (entries: readonly DeskEntry[]): string => entries.map(({ id }) => id).join();

/** The admin panel at `/desk`: draws the sections of all areas, and runs their actions. */
export function deskRoutes(backend: Backend): Hono {
  const { clock } = backend;
  const desk = new Hono();

  const clockSection: DeskSection = {
    id: "clock",
    title: "时钟",
    empty: "",
    entries: () => [],
    actions: backend.hasStandIns
      ? [
          { label: "+1分钟", run: () => clock.advance(MINUTE) },
          { label: "+1小时", run: () => clock.advance(HOUR) },
          { label: "+1天", run: () => clock.advance(DAY) },
          { label: "+30天", run: () => clock.advance(30 * DAY) },
          { label: "现在", run: () => clock.reset() },
        ]
      : [],
  };

  /** Without the current year. */
  const timeOf = (at: number) => clock.stamp(at).replace(clock.stamp().slice(0, 5), "").slice(0, -3);

  const buttons = (place: string, actions: DeskAction[] = [], markFor = (_: DeskAction) => "", at = 0) =>
    actions.length > 0 &&
    html`<div class="row">
      ${actions.map(
        ({ label, choices, hint, ...action }) => html`<form method="post" action="/desk">
          <input type="hidden" name="action" value="${place}/${label}" />
          <input type="hidden" name="seen" value="${markFor({ label, ...action })}" />
          <input type="hidden" name="at" value="${at}" />
          ${choices && html`<select name="choice" aria-label="${label}：选项">${choices.map((one) => html`<option>${one}</option>`)}</select>`}
          ${hint !== undefined && html`<input name="text" aria-label="${label}：${hint}" placeholder="${hint}" maxlength="500" autocomplete="off" />`}
          <button>${label}</button>
        </form>`,
      )}
    </div>`;

  const frame = ({ whose, words, files = [] }: Quote) =>
    (words || files.length > 0) &&
    html`<figure>
      <figcaption>${whose}</figcaption>
      <blockquote>
        ${files.map((file) => html`<a href="${file}" target="_blank" rel="noreferrer"><img src="${pictureOf(file)}" alt="" /></a>`)}
        ${words && html`<p>${words}</p>`}
      </blockquote>
    </figure>`;

  const entry = (place: string, shown: DeskDetails) => {
    const { title, at, quotes = [], code, link, qrCode, actions } = shown;
    return html`<article id="${place}">
    <div class="line"><b>${title}</b><time>${timeOf(at)}</time></div>
    <div class="row">
      ${qrCode !== undefined && html`<img class="qr" src="data:image/svg+xml,${encodeURIComponent(drawQrCode(qrCode))}" alt="" />`}
      <p>${linesOf(shown)}</p>
      ${code !== undefined && html`<code>${code}</code>`}
      ${link !== undefined && html`<a href="${link}" target="_blank">打开链接</a>`}
    </div>
    ${quotes.map(frame)}
    ${buttons(place, actions, (action) => markOf(shown, action), at)}
  </article>`;
  };

  const search = (id: string, hint: string, sought: string) => html`<form class="row" method="get" action="/desk">
    <input type="search" name="${id}" value="${sought}" placeholder="${hint}" maxlength="100" autocomplete="off" />
    <button>查找</button>
  </form>`;

  const section = ({ id, title, empty, seeks, entries, actions }: DeskSection, sought = "") => {
    const all = entries(sought);
    const waiting = (sought ? entries() : all).filter(({ waits }) => waits);
    const listed = sought ? all : [...inTurn(waiting), ...inTurn(all.filter(({ waits }) => !waits))];
    const shown = listed.slice(0, SHOWN).map((one) => entry(`${id}/${one.id}`, one.read()));
    const further = listed.length > SHOWN && html`<article class="empty">另有${listed.length - SHOWN}条</article>`;
    // All else is folded up while something waits, here or in the sections below.
    const rest = sought || waiting.length === 0 ? [] : shown.splice(waiting.length);
    return html`<section id="${id}">
      <div class="line">
        <h2>${title}${waiting.length > 0 && html` <span>${waiting.length}</span>`}</h2>
        ${all.length === 0 && html`<p class="empty">${sought ? "没有找到" : empty}</p>`} ${buttons(`${id}/`, actions, () => markOfAll(all))}
        ${seeks && search(id, seeks, sought)}
      </div>
      ${shown}
      ${rest.length > 0 ? html`<details id="${id}-rest"><summary>其他</summary>${rest}${further}</details>` : further}
    </section>`;
  };

  /** A number is read however it was typed or copied: with spaces, 86, wide digits or marks that nobody sees. */
  const soughtIn = (c: Context, id: string) => {
    const typed = (c.req.query(id) ?? "").trim().slice(0, 100);
    const number = typed.normalize("NFKC").replace(/[\s\p{Cf}+()-]/gu, "");
    return /^\d+$/.test(number) ? number.replace(/^(00)?86(?=1\d{10}$)/, "") : typed;
  };

  /** Sections never change columns. */
  const columns = () => {
    const half = Math.ceil(backend.desk.length / 2);
    return [backend.desk.slice(0, half), backend.desk.slice(half)];
  };

  /** The operator is here every day, and reads no logs. */
  const warnings = async () => {
    const isAlone = !backend.hasStandIns && !(await hasContacts(backend));
    const failed = failedTexts(backend);
    const room = roomFor(backend.store);
    const last = backend.lastBackup();
    return [
      isAlone && "没有客服电话和二维码：用户联系不到您，也无法充值岚豆",
      failed.length > 0 && `短信发送失败：24小时内${failed.length}条，最近一次是${timeOf(failed.at(-1)!)}`,
      room < LITTLE && `磁盘将满：剩余空间不足${Math.floor(room / STEP + 1) * 100}MB`,
      last === 0 && "尚未备份过数据",
      !!last && clock.age(last) > 2 * DAY && `备份已中断：最近一次是${timeOf(last)}`,
    ].map((one) => one && html`<b>${one}</b>`);
  };

  const page = (c: Context, warned: Awaited<ReturnType<typeof warnings>>) => html`<!doctype html>
      <html lang="zh-CN">
        <head>
          <meta charset="utf-8" />
          <meta name="viewport" content="width=device-width" />
          <meta name="referrer" content="origin" />
          <link rel="icon" href="data:," />
          <title>控制台 · ${TOWN} · 汐岚职选</title>
          <style>${STYLE}</style>
        </head>
        <body>
          <main>
            <div class="top">
              <h1>控制台 · ${TOWN}</h1>
              <time>${clock.stamp().slice(0, 16)}</time>
              ${warned}
              ${buttons("clock/", clockSection.actions)}
            </div>
            <div class="columns">
              ${columns().map((some) => html`<div>${some.map((one) => section(one, soughtIn(c, one.id)))}</div>`)}
            </div>
          </main>
          <script>${SCRIPT}</script>
        </body>
      </html>`;

  /** Drawn in a transaction, like every reply, as lists know only what is stored. */
  desk.get("/", async (c) => {
    let drawn = html``;
    await backend.store.transaction(async () => {
      drawn = page(c, await warnings());
      return true;
    });
    return c.html(drawn);
  });

  const sameOrigin = (c: Context) => {
    const origin = c.req.header("origin");
    return origin === undefined || (URL.canParse(origin) && new URL(origin).host === new URL(c.req.url).host);
  };

  const questionFor = (
    { label, isFinal, isWeighty, preview }: DeskAction,
    about: string,
    text: string,
    choice: string,
  ) => {
    if (!isFinal && !isWeighty) return "";
    const typed = preview ? [preview(text, choice)] : [choice, text];
    return [`${quote(label)}${isFinal ? "不能撤回" : ""}，确定吗？\n`, ...typed, about].filter(Boolean).join("\n");
  };

  /** Entries whose action is still running, while others have their turns: a press that seems lost is pressed again. */
  const running = new Set<string>();

  /** Runs an action. A page that asks for confirmation first sends `asks`, and gets the question. */
  desk.post("/", async (c) => {
    if (!sameOrigin(c)) refuse("只能在控制台页面操作", 403);
    const { action = "", text = "", choice = "", seen = "", at = 0, asks } = await c.req.parseBody();
    const given = [String(text).trim().slice(0, 500), String(choice)] as const;
    let question = "";
    const [sectionId, entryId, wanted] = String(action).split("/");
    await backend.store.transaction(async () => {
      const owner = [...backend.desk, clockSection].find(({ id }) => id === sectionId);
      const all = owner?.entries(soughtIn(c, owner.id)) ?? [];
      const isMeant = ({ id }: DeskEntry) => id === entryId;
      const entry = (all.find(isMeant) ?? owner?.entries().find(isMeant))?.read(); // its name may be another one by now
      const found = (entryId ? entry : owner)?.actions?.find(({ label }) => label === wanted);
      const isAsSeen = found && seen === (entry ? markOf(entry, found) : markOfAll(all));
      if (!isAsSeen || found.choices?.includes(given[1]) === false) return refuse("这一项已有变化，请看过再操作");
      if (asks) question = questionFor(found, entry ? `${entry.title}\n${linesOf(entry)}` : "", ...given);
      if (question) return false;
      const place = `${sectionId}/${entryId}`;
      if (running.has(place)) refuse("这一项正在处理，请稍后再看");
      running.add(place);
      try {
        await found.run(...given, Number(at));
      } finally {
        running.delete(place);
      }
      return true;
    });
    if (question) return ok({ question });
    return c.redirect(`/desk${new URL(c.req.url).search}`, 303);
  });

  return desk;
}

/** A small copy, or a video's still; the whole opens on a tap. */
const pictureOf = (file: string) =>
  `${file}?x-oss-process=${/\.(mp4|mov|webm)$/i.test(file) ? "video/snapshot" : "image/resize,w_100"}`;
