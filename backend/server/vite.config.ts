import { cpSync, existsSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { basename, join } from "node:path";
import { defineConfig, type Plugin } from "vite";
import { licences } from "../../scripts/build_steps.ts";

/** Native code, which no bundle can hold: the database, what cuts Chinese into words, and what makes pictures smaller. */
const NATIVE = ["@libsql", "@node-rs", "@img"].flatMap((scope) =>
  readdirSync(join("node_modules", scope)).map((name) => join("node_modules", scope, name)),
);
/** What looks for its native code by itself, with what it needs for that. */
const BESIDE = ["sharp", "detect-libc", "semver"].map((name) => join("node_modules", name));

/** Their packages go along, one for each system. */
const native: Plugin = {
  name: "native",
  writeBundle({ dir = "" }) {
    for (const path of [...NATIVE, ...BESIDE]) {
      const [from, to] = [path, join(dir, path)];
      const version = (folder: string) => readFileSync(join(folder, "package.json"), "utf8");
      if (existsSync(join(to, "package.json")) && version(from) === version(to)) continue; // a server may be using it
      rmSync(to, { recursive: true, force: true });
      cpSync(from, to, { recursive: true });
    }
  },
};

/** What the server finds beside itself: the program of the process that opens pictures, and the desk's script. */
const FILES = ["backend/storage/drawing.mjs", "backend/desk/desk_script.js"];
const beside: Plugin = {
  name: "beside",
  writeBundle({ dir = "" }) {
    for (const file of FILES) cpSync(file, join(dir, basename(file)));
  },
};

/** Makes the program that serves the built app: `dist/server.mjs`. */
export default defineConfig({
  plugins: [licences, native, beside],
  ssr: { noExternal: true, external: ["@node-rs/jieba"] },
  build: {
    ssr: "backend/server/main.ts",
    outDir: "dist",
    emptyOutDir: false,
    copyPublicDir: false,
    target: "node20.19",
    rolldownOptions: { output: { entryFileNames: "server.mjs", codeSplitting: false } },
  },
});
