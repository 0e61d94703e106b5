import { readdirSync, readFileSync, statSync } from "node:fs";
import { join, sep } from "node:path";
import { Hono } from "hono";
import { etag } from "hono/etag";
import { serveStatic } from "hono/serve-static";
import { pageHeaders } from "./page_headers.ts";

/** The built app as it is now: a later build takes no file away from whoever is using this one. */
export function builtApp(folder: string): Hono {
  const names = readdirSync(folder, { recursive: true, encoding: "utf8" });
  const files = new Map(
    names
      .filter((name) => statSync(join(folder, name)).isFile())
      .map((name) => [name.replaceAll(sep, "/"), new Uint8Array(readFileSync(join(folder, name)))]),
  );
  const serve = (keeping: string, path?: string) =>
    serveStatic({
      path,
      getContent: async (name) => files.get(name) ?? null,
      precompressed: true,
      onFound: (_, c) => c.header("Cache-Control", keeping),
    });

  const [, script = ""] = /<script>(.*?)<\/script>/s.exec(new TextDecoder().decode(files.get("index.html"))) ?? [];

  const app = new Hono();
  app.use(pageHeaders(script));
  // The name of a built file tells its content. One that has gone must not be answered with the first page.
  app.get("/assets/*", serve("public, max-age=31536000, immutable"), (c) =>
    c.body(null, 404, { "Cache-Control": "no-store" }),
  );
  app.get("*", etag(), serve("no-cache"), serve("no-cache", "index.html"));
  return app;
}
