// Renders the drawings in this folder to the bitmaps in src/assets, at three times their design size.
//
//   node art/render.mjs                 every drawing
//   node art/render.mjs launch login    those whose path contains one of the words
//
// A drawing whose <svg> carries data-frames and data-seconds becomes an animated GIF, the others PNGs
// with a palette, or with all their colours where data-true-colour="1" asks for it (large soft gradients).
// Needs Chromium (on PATH, or named by CHROMIUM) and ImageMagick's convert; pngquant and optipng, if there, pack tighter.

import { execFileSync, spawnSync } from "node:child_process";
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import { basename, dirname, join, relative } from "node:path";
import { fileURLToPath } from "node:url";
import { chromium } from "playwright";

const here = dirname(fileURLToPath(import.meta.url));
const target = join(here, "../src/assets");
const scale = 3;

function onPath(...names) {
  for (const folder of (process.env.PATH ?? "").split(":"))
    for (const name of names)
      if (statSync(join(folder, name), { throwIfNoEntry: false })?.isFile()) return join(folder, name);
}

const words = process.argv.slice(2);
const drawings = readdirSync(here, { recursive: true })
  .filter((file) => file.endsWith(".svg") && (words.length === 0 || words.some((word) => file.includes(word))))
  .map((file) => join(here, file))
  .sort();

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? onPath("chromium", "chromium-browser", "google-chrome"),
});
const page = await browser.newPage({ deviceScaleFactor: scale });
const pngquant = onPath("pngquant");
const optipng = onPath("optipng");

for (const drawing of drawings) {
  const source = readFileSync(drawing, "utf8");
  const attribute = (name) => Number(source.match(new RegExp(`<svg[^>]*\\s${name}="([\\d.]+)"`))?.[1] ?? 0);
  const [width, height, frames] = [attribute("width"), attribute("height"), attribute("data-frames")];
  const stem = join(target, relative(here, dirname(drawing)), basename(drawing, ".svg"));
  mkdirSync(dirname(stem), { recursive: true });
  await page.setViewportSize({ width: Math.ceil(width), height: Math.ceil(height) });
  await page.setContent(`<style>body{margin:0}svg{display:block}</style>${source}`);
  const shoot = (path) => page.screenshot({ path, omitBackground: true });

  if (frames) {
    const folder = mkdtempSync(join(tmpdir(), "frames-"));
    const seconds = attribute("data-seconds");
    for (let i = 0; i < frames; i++) {
      await page.evaluate(
        (time) => {
          const svg = document.querySelector("svg");
          svg.pauseAnimations();
          svg.setCurrentTime(time);
        },
        (i * seconds) / frames,
      );
      await shoot(join(folder, `${String(i).padStart(3, "0")}.png`));
    }
    const delay = String(Math.round((seconds * 100) / frames));
    const options = ["-dispose", "previous", "-delay", delay, "-loop", "0", join(folder, "*.png")];
    execFileSync("convert", [
      ...options,
      "-channel",
      "A",
      "-threshold",
      "50%",
      "+channel",
      "-layers",
      "optimize",
      `${stem}.gif`,
    ]);
    rmSync(folder, { recursive: true });
    console.log(`${stem}.gif`, statSync(`${stem}.gif`).size);
    continue;
  }

  const file = `${stem}.png`;
  await shoot(file);
  if (attribute("data-true-colour")) {
    if (optipng) execFileSync(optipng, ["-quiet", "-strip", "all", "-o2", file]);
  } else if (pngquant) {
    // It ends with a code other than 0 when the file is already as small as it gets, and leaves it as it is.
    spawnSync(pngquant, [
      "--force",
      "--strip",
      "--skip-if-larger",
      "--speed=1",
      "--quality=90-100",
      "--output",
      file,
      file,
    ]);
  } else {
    execFileSync("convert", [file, "-strip", "-colors", "256", `PNG8:${file}`]);
  }
  console.log(file, statSync(file).size);
}

await browser.close();
