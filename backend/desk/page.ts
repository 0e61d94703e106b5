import { raw } from "hono/html";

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
.sections { columns: 460px; column-gap: 14px; }
section { break-inside: avoid; background: #fff; border-radius: 14px; padding: 14px 18px; margin-bottom: 14px; }
article { border-top: 1px solid #eee; margin-top: 10px; padding-top: 10px; }
article .row { margin-top: 8px; column-gap: 12px; }
p, b { overflow-wrap: anywhere; }
p { flex: 1 1 160px; white-space: pre-wrap; color: #666; }
.empty { flex: none; color: #999; }
code { font: 600 20px ui-monospace, monospace; color: #f42f2f; user-select: all; }
img { display: block; width: 64px; height: 64px; object-fit: cover; border-radius: 8px; }
img.qr { width: 168px; height: 168px; }
form { flex-wrap: nowrap; }
form:has(input[name=text]) { flex: 1 1 240px; }
section > .line { flex-wrap: wrap; gap: 8px 16px; }
section > .line form:has(input[name=text]) { flex-basis: 100%; }
input { flex: 1; min-width: 0; }
input, button { box-sizing: border-box; height: 36px; font: inherit; border: 1px solid #ddd; border-radius: 8px; padding: 0 12px; }
button { flex: none; color: #f42f2f; background: #fdeaea; border: 0; cursor: pointer; }
.top button { padding: 0 8px; }
button:hover { background: #fbdada; }
`);

/**
 * Takes the key out of the address, as a cookie has it by now. Draws the page anew every two seconds and after each button, but
 * never under somebody's hands.
 */
export const SCRIPT = raw(`
history.replaceState(null, "", "/desk");
const draw = async (reply) => {
  const page = await reply.then((answer) => answer.ok && answer.text()).catch(() => null);
  const fresh = page && new DOMParser().parseFromString(page, "text/html").querySelector("main");
  return () => fresh && document.querySelector("main").replaceWith(fresh);
};
const busy = () => document.hidden || document.activeElement !== document.body || String(getSelection())
  || [...document.querySelectorAll("input[name=text]")].some((field) => field.value);
setInterval(async () => {
  if (busy()) return;
  const show = await draw(fetch("/desk"));
  if (!busy()) show();
}, 2000);
document.addEventListener("submit", async (event) => {
  event.preventDefault();
  const body = new URLSearchParams(new FormData(event.target));
  (await draw(fetch("/desk", { method: "POST", body })))();
});
`);
