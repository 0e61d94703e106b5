/*
 * The project's commands. Each first installs what is missing, so that a fresh clone needs nothing but Node.js.
 *   start  builds the app and serves it with its local back end on one port
 *   dev    the same, rebuilt while you write
 *   test   types, lint, unit, view and end-to-end tests
 *   build  the production build alone
 */
import { execFileSync, spawnSync } from "node:child_process";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { findChromium, installChromium } from "./chromium.mjs";

const LOCK = "package-lock.json";
const INSTALLED = "node_modules/.installed-lock";

function install() {
  const lock = readFileSync(LOCK, "utf8");
  if (existsSync(INSTALLED) && readFileSync(INSTALLED, "utf8") === lock) return;
  execFileSync("npm", ["ci", "--no-fund", "--no-audit"], { stdio: "inherit", shell: process.platform === "win32" });
  writeFileSync(INSTALLED, lock);
}

function run(tool, ...args) {
  const { status } = spawnSync("npx", ["--no-install", tool, ...args], {
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  if (status !== 0) process.exit(status ?? 1);
}

const commands = {
  start() {
    run("vite", "build", "--logLevel", "warn");
    run("vite", "preview");
  },
  dev: () => run("vite"),
  build: () => run("vite", "build"),
  test() {
    if (!findChromium()) installChromium();
    run("tsc", "--noEmit");
    run("biome", "check", "--error-on-warnings");
    run("vitest", "run");
    run("vite", "build", "--logLevel", "warn");
    run("playwright", "test");
  },
};

install();
commands[process.argv[2]]();
