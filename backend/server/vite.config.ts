import { cpSync, existsSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { defineConfig, type Plugin } from "vite";
import { licences } from "../../scripts/build_steps.ts";

const NATIVE = join("node_modules", "@libsql");

/** The database is native code, which no bundle can hold: its packages go along, one for each system. */
const database: Plugin = {
  name: "database",
  writeBundle({ dir = "" }) {
    for (const name of readdirSync(NATIVE)) {
      const [from, to] = [join(NATIVE, name), join(dir, NATIVE, name)];
      const version = (folder: string) => readFileSync(join(folder, "package.json"), "utf8");
      if (existsSync(join(to, "package.json")) && version(from) === version(to)) continue; // a server may be using it
      rmSync(to, { recursive: true, force: true });
      cpSync(from, to, { recursive: true });
    }
  },
};

/** Makes the program that serves the built app: `dist/server.mjs`. */
export default defineConfig({
  plugins: [licences, database],
  ssr: { noExternal: true },
  build: {
    ssr: "backend/server/main.ts",
    outDir: "dist",
    emptyOutDir: false,
    copyPublicDir: false,
    target: "node20.19",
    rolldownOptions: { output: { entryFileNames: "server.mjs", codeSplitting: false } },
  },
});
