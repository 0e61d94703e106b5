import { Hono } from "hono";
import { html } from "hono/html";
import { DOCUMENTS } from "./documents.ts";

/** What binds somebody comes into force; licences and lists don't. */
const IN_FORCE = /(协议|政策|规范)$/;

/** The operator's web pages: agreements, licences and lists. */
export function pageRoutes(): Hono {
  const pages = new Hono();
  for (const [path, { title, sections }] of Object.entries(DOCUMENTS)) {
    pages.get(path, (c) =>
      c.html(html`<!doctype html>
        <html lang="zh-CN">
          <head>
            <meta charset="utf-8" />
            <meta name="viewport" content="width=device-width, initial-scale=1" />
            <title>${title}</title>
            <style>
              body { margin: 0; padding: 16px 0 32px; background: #fff; color: #333; font: 15px/1.75 "PingFang SC", "Noto Sans SC", system-ui, sans-serif; }
              h1 { margin: 0 0 4px; font-size: 20px; }
              h2 { margin: 20px 0 4px; font-size: 16px; }
              p { margin: 0 0 8px; color: #555; overflow-wrap: anywhere; }
              small { color: #999; }
            </style>
          </head>
          <body>
            <h1>${title}</h1>
            <small>汐岚职选${IN_FORCE.test(title) && " · 2024年6月1日起施行"}</small>
            ${sections.map(([heading, ...paragraphs]) => html`<h2>${heading}</h2>${paragraphs.map((text) => html`<p>${text}</p>`)}`)}
          </body>
        </html>`),
    );
  }
  return pages;
}
