import { execFileSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "chrome"];

/** The browser for the tests: the one in the setting CHROMIUM_PATH, or the first on PATH. */
export function findChromium() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  for (const folder of (process.env.PATH ?? "").split(delimiter)) {
    for (const name of NAMES) {
      const path = join(folder, name);
      try {
        accessSync(path, constants.X_OK);
        return path;
      } catch {}
    }
  }
  return undefined;
}

const runs = (command, ...args) => {
  try {
    execFileSync(command, args, { stdio: "inherit" });
    return true;
  } catch {
    return false;
  }
};

/** Installs a browser when there is none: Debian's package where that is possible, else the test tool's download. */
export function installChromium() {
  const isRoot = process.getuid?.() === 0;
  const packages = ["chromium", "fonts-noto-cjk"];
  if (isRoot && runs("apt-get", "update") && runs("apt-get", "install", "-y", "--no-install-recommends", ...packages))
    return;
  if (runs("npx", "playwright", "install", "chromium")) return;
  console.error(
    "The tests need Chromium, which could not be installed. Install it (on Debian: sudo apt install chromium fonts-noto-cjk) or name its file in CHROMIUM_PATH, and start them again.",
  );
  process.exit(1);
}
