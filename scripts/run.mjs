/*
 * The project's commands. Each first installs what is missing, so that a fresh clone needs nothing but Node.js.
 *   start  builds the app and serves it with its back end on one port; with "-- --host" to phones too
 *   dev    the same, rebuilt while you write
 *   test   types, lint, unit, view and end-to-end tests
 *   build  makes `dist`, which has all that a server needs besides Node.js
 */
import { spawnSync } from "node:child_process";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { findChromium, installChromium } from "./chromium.mjs";

const LOCK = "package-lock.json";
const INSTALLED = "node_modules/.installed-lock";

// With "production" the build's tools would not be installed, and the tests' React would check nothing.
delete process.env.NODE_ENV;

/** Ends with a command that fails: it has said why. */
function run(command, ...args) {
  const { status } = spawnSync(command, args, { stdio: "inherit", shell: process.platform === "win32" });
  if (status !== 0) process.exit(status ?? 1);
}
const tool = (...args) => run("npx", "--no-install", ...args);

function install() {
  const lock = readFileSync(LOCK, "utf8");
  if (existsSync(INSTALLED) && readFileSync(INSTALLED, "utf8") === lock) return;
  run("npm", "ci", "--include=dev");
  writeFileSync(INSTALLED, lock);
}

const buildApp = (folder) => tool("vite", "build", "--logLevel", "warn", "--outDir", `${folder}/app`);
const buildServer = (folder) =>
  tool("vite", "build", "--logLevel", "warn", "--outDir", folder, "--config", "backend/server/vite.config.ts");

const commands = {
  async start() {
    process.argv.push("--local"); // unless "--host" stands there
    buildServer("dist");
    run("node", "dist/server.mjs", "--try", ...process.argv.slice(3)); // a port or data in use are said before the long build
    buildApp("dist");
    await import("../dist/server.mjs");
  },
  dev: () => tool("vite"),
  build(folder = "dist") {
    buildApp(folder);
    buildServer(folder);
  },
  async test() {
    await import("./sample_town.mjs");
    if (!findChromium()) installChromium();
    tool("tsc", "--noEmit");
    tool("biome", "check", "--error-on-warnings");
    tool("vitest", "run");
    tool("playwright", "test");
  },
};

install();
const [, , command, ...details] = process.argv;
await commands[command](...details);
