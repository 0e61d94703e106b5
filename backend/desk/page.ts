import { raw } from "hono/html";

export const STYLE = raw(`
:root { color-scheme: light; font: 15px/1.6 "PingFang SC", "Noto Sans SC", system-ui, sans-serif; color: #333; }
body { margin: 0; background: #f5f5f5; }
main { max-width: 760px; margin: 0 auto; padding: 24px 16px 48px; }
h1 { display: flex; justify-content: space-between; align-items: baseline; font-size: 22px; margin: 0 0 16px; }
h2 { font-size: 16px; margin: 0 0 8px; }
time { font-size: 13px; font-weight: 400; color: #999; font-variant-numeric: tabular-nums; }
section { background: #fff; border-radius: 14px; padding: 16px 18px; margin-bottom: 14px; }
article { border-top: 1px solid #eee; padding: 10px 0; }
header, .text { display: flex; justify-content: space-between; gap: 16px; align-items: center; }
p { margin: 0; white-space: pre-wrap; overflow-wrap: anywhere; }
.text p { color: #666; }
.empty { color: #999; }
code { font: 600 20px ui-monospace, monospace; color: #f42f2f; overflow-wrap: anywhere; user-select: all; }
img { width: 180px; }
.row { display: flex; flex-wrap: wrap; gap: 8px; }
.row:not(:empty) { margin: 8px 0; }
form { display: flex; gap: 8px; }
input { font: inherit; width: 320px; max-width: 60vw; padding: 3px 12px; border: 1px solid #ddd; border-radius: 8px; }
button { font: inherit; color: #f42f2f; background: #fdeaea; border: 0; border-radius: 8px; padding: 4px 14px; cursor: pointer; }
button:hover { background: #fbdada; }
`);

/** Draws the page anew every two seconds, but never under somebody's typing. */
export const SCRIPT = raw(`
setInterval(async () => {
  const busy = () => document.hidden || [...document.querySelectorAll("input[name=text]")].some((field) => field.value || field === document.activeElement);
  if (busy()) return;
  const reply = await fetch("/desk").catch(() => null);
  if (!reply?.ok || busy()) return;
  const fresh = new DOMParser().parseFromString(await reply.text(), "text/html").querySelector("main");
  if (fresh) document.querySelector("main").replaceWith(fresh);
}, 2000);
`);
