import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createBackend } from "./app.ts";
import { Store } from "./store/store.ts";

/** Makes the sample world once for a whole run: each test begins with a copy. */
export default function makeWorld() {
  const folder = mkdtempSync(join(tmpdir(), "world-"));
  process.env.SAMPLE_WORLD = join(folder, "sample.sqlite");
  const store = new Store(process.env.SAMPLE_WORLD, false);
  createBackend({ store });
  store.close();
  return () => rmSync(folder, { recursive: true });
}
