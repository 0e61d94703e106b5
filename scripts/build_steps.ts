import { createHash } from "node:crypto";
import { readdirSync, readFileSync } from "node:fs";
import { readFile, writeFile } from "node:fs/promises";
import { join, resolve } from "node:path";
import { promisify } from "node:util";
import { brotliCompress, gzip } from "node:zlib";
import { compile, optimize } from "@tailwindcss/node";
import { build, type Plugin } from "vite";

const STYLES = "src/index.css";

/**
 * Writes the styles of the first screens into index.html: those whose names stand in the start script. They lie below the
 * picture, which is seen before they have come. All styles come with the later pages, and go before these: their layer is
 * named first.
 */
export const firstStyles: Plugin = {
  name: "first-styles",
  transformIndexHtml: {
    order: "post",
    async handler(html, { bundle, chunk }) {
      if (!bundle || !chunk) return [{ tag: "link", attrs: { rel: "stylesheet", href: `/${STYLES}` } }];
      const styles = await compile(readFileSync(STYLES, "utf8"), { base: resolve("src"), onDependency: () => {} });
      const { code } = optimize(styles.build(chunk.code.split(/[\s"'`$]+/)), { minify: true });
      return html
        .replace("<style>", "<style>\n      @layer first;")
        .replace("</body>", () => `<style>@layer first{${code}}</style>\n  </body>`);
    },
  },
};

/** The first screens bring their pictures along: the addresses of all others come later. */
export const firstPictures: Plugin = {
  name: "first-pictures",
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== "chunk" || !file.isEntry) continue;
      for (const [, name] of file.code.matchAll(/\bassets\/(\w+\/[\w-]+)\.(?:svg|png|gif)/g))
        if (!file.code.includes(`./${name}.svg`))
          this.error(`src/assets/index.ts lacks ${name} among the first drawings`);
    }
  },
};

/** Has the browser make these scripts' functions ready while they arrive, not one by one while the user waits. */
export const readyOnArrival = (...names: string[]): Plugin => ({
  name: "ready-on-arrival",
  generateBundle: {
    order: "post", // the words count only at the very top
    handler(_, bundle) {
      for (const file of Object.values(bundle))
        if (file.type === "chunk" && names.includes(file.name))
          file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
    },
  },
});

/**
 * Runs that small script first, once the page's text has come, and leaves it to it to run the start script, which the browser
 * makes ready meanwhile.
 */
export const earliest = (name: string): Plugin => ({
  name: "earliest",
  transformIndexHtml: {
    order: "post",
    handler(html, { bundle }) {
      const file = Object.values(bundle ?? {}).find((file) => file.type === "chunk" && file.name === name);
      if (!file) return;
      const first = `<script type="module" crossorigin src="/${file.fileName}"></script>`;
      const start = /<script type="module" crossorigin src=(\S+)><.script>/;
      return html.replace(start, `${first}\n    <link id="start" rel="modulepreload" crossorigin href=$1>`);
    },
  },
});

/** Finds the modules at these places: files without their endings, or folders. */
export const isIn = (places: string[]) => new RegExp(`/(${places.join("|")})[./]`);

/** A file that has got another name would leave its script in silence, and be fetched when it is tapped. */
export const nothingLost = (places: string[]): Plugin => ({
  name: "nothing-lost",
  apply: "build",
  buildEnd(error) {
    const modules = [...this.getModuleIds()];
    const lost = places.filter((place) => !modules.some((id) => isIn([place]).test(id)));
    if (!error && lost.length > 0) this.error(`vite.config.ts names ${lost.join(", ")}, where nothing lies`);
  },
});

/**
 * Chromium asks only once for a script that is imported: one that was lost stays lost until the app is opened anew. So each is
 * fetched first, as often as it takes, and then imported from the browser's store.
 */
export const lostScripts: Plugin = {
  name: "lost-scripts",
  apply: "build",
  transform: {
    filter: { id: /vite\/preload-helper/ },
    handler: (code) => `${code.replace("export const __vitePreload", "const preload")};
      const here = new Set(Array.from(document.querySelectorAll("script[src], link[rel=modulepreload]"), (tag) => tag.src || tag.href));
      const coming = new Map();
      const get = async (href) => {
        const reply = await fetch(href).catch(() => null);
        if (!reply?.ok || !(await reply.arrayBuffer().catch(() => null))) throw new Error(href + " did not come");
        here.add(href);
      };
      const arrive = async (file) => {
        const { href } = new URL(assetsURL(file), document.baseURI);
        if (here.has(href) || href.endsWith(".css")) return;
        if (!coming.has(href)) coming.set(href, get(href).finally(() => coming.delete(href)));
        return coming.get(href);
      };
      export const __vitePreload = async (load, files = [], from) => {
        await Promise.all(files.map(arrive));
        return preload(load, files, from);
      };`,
  },
};

const TOWN = ["VITE_DEFAULT_CITY_NAME", "VITE_DEFAULT_DISTRICT_NAME", "VITE_DEFAULT_PLACE"];

/** With only some of another town's settings, the app would be half in that one and half in the sample's. */
export const wholeTown: Plugin = {
  name: "whole-town",
  configResolved({ env }) {
    const missing = TOWN.filter((name) => !env[name]);
    if (missing.length === 0 || missing.length === TOWN.length) return;
    console.error(`Another town takes ${TOWN.join(", ")} together. Not set: ${missing.join(", ")}.`);
    process.exit(1);
  },
};

/** What the build itself writes into the app. */
const BUILDERS = ["rolldown", "tailwindcss", "vite"];
const ASSETS = ["src/assets/chat/faces/LICENSE", "src/assets/digits/LICENSE"];

/** Puts a file beside the app with the licence of every library that is in it, of the emoji and the numerals. */
export const licences: Plugin = {
  name: "licences",
  generateBundle(_, bundle) {
    const modules = Object.values(bundle).flatMap((file) => (file.type === "chunk" ? Object.keys(file.modules) : []));
    const folders = modules.flatMap((id) => /^.*\/node_modules\/(@[^/]+\/)?[^/]+/.exec(id)?.[0] ?? []);
    const used = new Set([...folders, ...BUILDERS.map((name) => `node_modules/${name}`)]);
    const source = [...used]
      .map(noticeOf)
      .sort()
      .concat(ASSETS.map((file) => readFileSync(file, "utf8")))
      .join(`\n${"=".repeat(80)}\n\n`);
    this.emitFile({ type: "asset", fileName: "licences.txt", source });
  },
};

function noticeOf(folder: string): string {
  const { name, version, license } = JSON.parse(readFileSync(`${folder}/package.json`, "utf8"));
  const file = readdirSync(folder).find((entry) => /^licen[cs]e/i.test(entry));
  const text = file ? readFileSync(`${folder}/${file}`, "utf8") : license;
  const own = text.split(/^#.*bundled dependencies/im)[0]; // what else a tool carries is not in the app
  return `${name} ${version}\n\n${own.trim()}\n`;
}

/** Pictures come in one script, and these are the phone's own. */
const NOT_KEPT = /\.(?:svg|png|txt)$/;

/** Builds the service worker, which knows all files of the app. */
export const serviceWorker: Plugin = {
  name: "service-worker",
  apply: "build",
  writeBundle: {
    sequential: true,
    async handler({ dir = "" }, bundle) {
      const start = createHash("sha256")
        .update(await readFile(join(dir, "index.html")))
        .digest("base64");
      const built = Object.keys(bundle).filter((name) => name.startsWith("assets/") && !NOT_KEPT.test(name));
      const files = [
        // Not that of a newer version, should the server have got one meanwhile.
        { url: "/index.html", integrity: `sha256-${start}` },
        ...built.map((name) => ({ url: `/${name}` })),
      ];
      await build({
        configFile: false,
        publicDir: false,
        logLevel: "warn",
        define: { FILES: JSON.stringify(files) },
        build: {
          outDir: dir,
          emptyOutDir: false,
          rolldownOptions: {
            input: "src/service_worker.ts",
            output: { format: "iife", entryFileNames: "service_worker.js" },
          },
        },
      });
    },
  },
};

const SMALLER = { br: promisify(brotliCompress), gz: promisify(gzip) };

/** Puts smaller copies beside each text of the app that is longer than a packet: browsers take one of them. */
export const compressed: Plugin = {
  name: "compressed",
  async writeBundle({ dir = "" }) {
    const names = readdirSync(dir, { recursive: true, encoding: "utf8" });
    const texts = names.filter((name) => /\.(html|js|css|svg|txt|webmanifest)$/.test(name));
    await Promise.all(
      texts.map(async (name) => {
        const text = await readFile(join(dir, name));
        if (text.length < 1400) return;
        for (const [ending, compress] of Object.entries(SMALLER))
          await writeFile(join(dir, `${name}.${ending}`), await compress(text));
      }),
    );
  },
};
