/*
 * Opens pictures that people have sent, in a process of its own: a few bytes can keep a decoder busy for hours, or fill the memory, and
 * nothing stops it but the end of its process. Plain JavaScript, as Node.js runs it beside the server, while developing and in tests.
 */
import sharp from "sharp";

// Allows only formats that every phone shows, and no SVG, which could load other files.
sharp.block({ operation: ["VipsForeignLoad"] });
sharp.unblock({ operation: ["Jpeg", "Png", "Nsgif", "Webp"].map((kind) => `VipsForeignLoad${kind}`) });
sharp.cache(false); // no picture is read twice
sharp.concurrency(1);

/** In milliseconds. Honest pictures take three seconds at most. */
const LONGEST = 10_000;
/** In bytes. Honest pictures take half of it. */
const MOST_MEMORY = 500_000_000;

/** Not by "exit", which waits for the decoder. */
const end = () => process.kill(process.pid, "SIGKILL");

async function drawAnew({ source, failOn, limitInputPixels }) {
  const { format, width, height, pages = 1, hasAlpha } = await sharp(source, { failOn }).metadata();
  // An animation takes longer to be drawn: of a long one the first frame is shown.
  const animated = pages > 1 && pages * width * height <= limitInputPixels / 2;
  const picture = sharp(source, { failOn, limitInputPixels, animated, autoOrient: !animated });
  const isPhoto = format === "jpeg" || (format === "webp" && !hasAlpha);
  // As a GIF an animation would take ten times as long. Photos have the quality that the app gives them.
  return animated ? picture.webp({ effort: 0 }) : isPhoto ? picture.jpeg({ quality: 92 }) : picture.png();
}

const drawSmall = ({ source, side, limitInputPixels }) =>
  sharp(source, { limitInputPixels })
    .resize({ width: side, height: side, fit: "outside", withoutEnlargement: true })
    .webp({ quality: 50, effort: 2 });

process.on("message", async (wish) => {
  const [begun, before] = [Date.now(), process.memoryUsage.rss()];
  const watch = setInterval(() => {
    if (Date.now() - begun > LONGEST || process.memoryUsage.rss() - before > MOST_MEMORY) end();
  }, 50);
  try {
    const picture = wish.side ? drawSmall(wish) : await drawAnew(wish);
    const { data, info } = await picture.toBuffer({ resolveWithObject: true });
    const size = { width: info.width, height: info.pageHeight ?? info.height };
    process.send(data.length > wish.mostBytes ? null : { bytes: data, size }); // as a PNG some are a hundred times as large
  } catch {
    process.send(null);
  }
  clearInterval(watch);
});
process.once("disconnect", end); // the server has ended
