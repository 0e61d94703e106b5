/*
 * Supplies the style sheet and the browser script that `routes.ts` writes inline into the desk's
 * page, so neither needs a request of its own. Both go through `raw`, as the `html` template would
 * otherwise escape their quotes and angle brackets, and browsers don't decode entities inside
 * style and script elements. The script is read synchronously once, when this module loads:
 * without `desk_script.js` in the same directory the import itself fails, and a changed script is
 * served only after a restart.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { raw } from "hono/html";

/**
 * Several rules lean on the markup and the script. A count in `h2 span` marks a waiting section;
 * those without one sink below by `order`, within their column, or among all sections once a
 * narrow window dissolves the columns with `display: contents`. `pre-wrap` keeps the line breaks
 * between facts, and a row whose only child is an empty paragraph vanishes, so no whitespace may
 * get into that paragraph. `.lost` is set on the body by `look`. The `still` animation starts anew
 * with each `main` that `draw` puts in, and blocks clicks for half a second.
 */
export const STYLE = raw(`
:root { color-scheme: light; font: 15px/1.6 "PingFang SC", "Noto Sans SC", system-ui, sans-serif; color: #333; }
body { margin: 0; background: #f5f5f5; }
main { max-width: 1160px; margin: 0 auto; padding: 20px 16px 34px; }
h1, h2, p { margin: 0; }
h1 { font-size: 22px; }
h2 { font-size: 16px; }
h2 span { margin-left: 4px; padding: 1px 8px; border-radius: 10px; background: #f42f2f; color: #fff; font-size: 12px; vertical-align: 1px; }
time { flex: none; font-size: 13px; color: #999; font-variant-numeric: tabular-nums; }
.top, .line, .row, form { display: flex; flex-wrap: wrap; align-items: center; gap: 8px; }
.top { gap: 8px 16px; margin-bottom: 16px; }
.top .row { flex: 1 1 320px; gap: 5px; }
.line { justify-content: space-between; flex-wrap: nowrap; gap: 16px; }
.columns { display: grid; grid-template-columns: repeat(2, minmax(0, 1fr)); gap: 0 14px; }
.columns > div { display: flex; flex-direction: column; }
@media (max-width: 966px) {
  .columns { grid-template-columns: minmax(0, 1fr); }
  .columns > div { display: contents; }
}
section:not(:has(h2 span)) { order: 1; } /* nothing waits there */
section { background: #fff; border-radius: 14px; padding: 14px 18px; margin-bottom: 14px; }
article { border-top: 1px solid #eee; margin-top: 10px; padding-top: 10px; }
summary { margin-top: 10px; color: #999; cursor: pointer; }
article .row { margin-top: 8px; column-gap: 12px; }
.row:has(> p:only-child:empty) { display: none; }
p, b { overflow-wrap: anywhere; }
p { flex: 1 1 160px; white-space: pre-wrap; color: #666; }
.empty { flex: none; color: #999; }
figure { display: flex; gap: 12px; margin: 8px 0 0; }
figcaption { flex: none; width: 6em; padding-top: 5px; font-size: 12px; color: #999; }
blockquote { flex: 1; display: flex; flex-wrap: wrap; gap: 8px; min-width: 0; max-height: 480px; margin: 0; padding: 2px 10px; overflow: auto; background: linear-gradient(#f7f7f7, #f7f7f7) bottom / 100% 24px no-repeat local, linear-gradient(#f7f7f7, #999) bottom / 100% 14px no-repeat, #f7f7f7; border-left: 3px solid #ccc; border-radius: 4px; }
blockquote p { flex-basis: 100%; unicode-bidi: isolate; }
blockquote a { margin: 6px 0; }
code { font: 600 20px ui-monospace, monospace; color: #f42f2f; user-select: all; }
img { display: block; width: 64px; height: 64px; object-fit: cover; border-radius: 8px; }
img.qr { width: 168px; height: 168px; }
form { flex-wrap: nowrap; max-width: 100%; }
form:has(input[name=text]) { flex: 1 1 240px; }
section > .line { flex-wrap: wrap; gap: 8px 16px; }
section > .line form:has(input[name=text]) { flex-basis: 100%; }
input { flex: 1; min-width: 0; }
input, select, button { box-sizing: border-box; height: 36px; font: inherit; border: 1px solid #ddd; border-radius: 8px; padding: 0 12px; }
button { flex: none; color: #f42f2f; background: #fdeaea; border: 0; cursor: pointer; }
select { flex: 0 1 auto; min-width: 0; max-width: 100%; padding: 0 6px; background: #fff; }
@media (max-width: 560px) {
  form:has(select) { flex-wrap: wrap; }
  select, form.row { flex: 1 0 100%; }
}
.top b { color: #f42f2f; }
.top button { padding: 0 8px; }
button:hover { background: #fbdada; }
.lost h1::after { content: " · 连接已断开"; color: #f42f2f; }
main { animation: still 0.5s; }
@keyframes still { from, to { pointer-events: none; } }
`);

/** What the page does in the browser. The build puts it beside the server. */
export const SCRIPT = raw(readFileSync(join(import.meta.dirname, "desk_script.js"), "utf8"));
