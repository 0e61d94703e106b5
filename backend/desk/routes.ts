import { type Context, Hono } from "hono";
import { html } from "hono/html";
import { type Backend, refuse } from "../kit.ts";
import { SCRIPT, STYLE } from "./page.ts";
import type { DeskAction, DeskSection } from "./sections.ts";

const HOUR = 3_600_000;

/** What the outside world sees and does: text messages, answers to feedback, reviews, and the clock. */
export function deskRoutes(backend: Backend): Hono {
  const { clock } = backend;
  const desk = new Hono();

  const clockSection: DeskSection = {
    id: "clock",
    title: "时钟",
    empty: "",
    entries: () => [],
    actions: [
      { label: "快进 1 分钟", run: () => clock.advance(HOUR / 60) },
      { label: "快进 1 小时", run: () => clock.advance(HOUR) },
      { label: "快进 1 天", run: () => clock.advance(24 * HOUR) },
      { label: "快进 30 天", run: () => clock.advance(720 * HOUR) },
      { label: "回到现在", run: () => clock.reset() },
    ],
  };
  const sections = () => [...backend.desk, clockSection];

  const form = (place: string, { label, hint }: DeskAction, index: number) => html`
    <form method="post" action="/desk">
      <input type="hidden" name="action" value="${place}/${index}" />
      ${hint === undefined ? "" : html`<input name="text" placeholder="${hint}" maxlength="500" autocomplete="off" />`}
      <button>${label}</button>
    </form>`;

  const section = ({ id, title, empty, entries, actions = [] }: DeskSection) => {
    const shown = entries();
    return html`<section>
      <h2>${title}</h2>
      ${actions.length > 0 ? html`<div class="row">${actions.map((action, index) => form(`${id}/`, action, index))}</div>` : ""}
      ${shown.length === 0 && empty ? html`<p class="empty">${empty}</p>` : ""}
      ${shown.map(
        (entry) => html`<article>
          <header><b>${entry.title}</b><time>${clock.stamp(entry.at)}</time></header>
          <div class="text">${entry.picture ? html`<img src="${entry.picture}" alt="" />` : ""}<p>${entry.text}</p>${entry.code ? html`<code>${entry.code}</code>` : ""}</div>
          <div class="row">${(entry.actions ?? []).map((action, index) => form(`${id}/${entry.id}`, action, index))}</div>
        </article>`,
      )}
    </section>`;
  };

  desk.get("/", (c) =>
    c.html(html`<!doctype html>
      <html lang="zh-CN">
        <head>
          <meta charset="utf-8" />
          <meta name="viewport" content="width=device-width" />
          <link rel="icon" href="data:," />
          <title>汐岚职选 · 控制台</title>
          <style>${STYLE}</style>
        </head>
        <body>
          <main>
            <h1>控制台 <time>${clock.stamp()}</time></h1>
            ${sections().map(section)}
          </main>
          <script>${SCRIPT}</script>
        </body>
      </html>`),
  );

  const sameOrigin = (c: Context) => {
    const origin = c.req.header("origin");
    return origin === undefined || (URL.canParse(origin) && new URL(origin).host === new URL(c.req.url).host);
  };

  desk.post("/", async (c) => {
    if (!sameOrigin(c)) refuse("只能在控制台页面操作", 403);
    const { action = "", text = "" } = await c.req.parseBody();
    const [sectionId, entryId, index] = String(action).split("/");
    const owner = sections().find(({ id }) => id === sectionId);
    const actions = entryId ? owner?.entries().find(({ id }) => id === entryId)?.actions : owner?.actions;
    // A button of an entry that has been answered meanwhile does nothing.
    actions?.[Number(index)]?.run(String(text).trim().slice(0, 500));
    return c.redirect("/desk", 303);
  });

  return desk;
}
