import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createBackend } from "./app.ts";
import { Store } from "./store/store.ts";

/** Makes the sample world once for a whole run: each test begins with a copy. */
export default function setup() {
  const folder = mkdtempSync(join(tmpdir(), "world-"));
  process.env.SAMPLE_WORLD = join(folder, "sample.sqlite");
  makeWorld(process.env.SAMPLE_WORLD);
  return () => rmSync(folder, { recursive: true, maxRetries: 5 });
}

/** Takes seconds. */
export function makeWorld(file: string, now = Date.now): void {
  const store = new Store(file, false);
  createBackend({ store, now });
  store.close();
}
