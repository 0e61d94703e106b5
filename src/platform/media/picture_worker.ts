import { isTooLarge, LARGEST } from "@/shared/picture_size";

export interface PictureOrder {
  file: File;
  /** The most pixels of the shorter side; a long screenshot stays readable. */
  side: number;
}

/** In bytes: smaller files are not compressed. */
const LIGHT = 1_000_000;

/** The first bytes of JPEG, PNG, GIF and WebP: the storage takes no others. */
const SHOWN_EVERYWHERE = /^(ÿØÿ|.PNG|GIF8|RIFF.{4}WEBP)/s;
/** Animated pictures, which resizing would stop. */
const MOVES = /^GIF8|ANIM|acTL/;
/** Metadata: where the picture was taken, for example. */
const NOTES = /Exif|eXIf|EXIF|ns\.adobe\.com|Photoshop 3/;

const textOf = async (file: Blob) => new TextDecoder("latin1").decode(await file.arrayBuffer());

function isSeeThrough(context: OffscreenCanvasRenderingContext2D): boolean {
  const { width, height } = context.canvas;
  const { data } = context.getImageData(0, 0, width, height);
  for (let at = 3; at < data.length; at += 4) if (data[at] !== 255) return true;
  return false;
}

async function makeSmaller({ file, side }: PictureOrder): Promise<File> {
  const picture = await createImageBitmap(file); // upright already
  const { width, height } = picture;
  const beginning = await textOf(file.slice(0, 4096));
  const isKnown = SHOWN_EVERYWHERE.test(beginning);
  if (isKnown && MOVES.test(beginning) && !isTooLarge(picture)) return file;

  const scale = Math.min(1, side / Math.min(width, height), LARGEST.length / Math.max(width, height));
  const isLight = file.size <= LIGHT;
  const mayStay = isKnown && scale === 1 && !NOTES.test(await textOf(file));
  if (mayStay && isLight) return file;

  const canvas = new OffscreenCanvas(Math.max(1, width * scale), Math.max(1, height * scale));
  const context = canvas.getContext("2d")!;
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  const staysPng = file.type !== "image/jpeg" && ((isLight && file.type === "image/png") || isSeeThrough(context));
  const type = staysPng ? "image/png" : "image/jpeg";
  const drawn = await canvas.convertToBlob({ type, quality: scale < 1 ? 0.85 : 0.92 });
  if (mayStay && drawn.size >= file.size) return file;
  return new File([drawn], `picture.${staysPng ? "png" : "jpg"}`, { type });
}

/** Web Worker: answers with the resized file, or null when it is no picture. */
self.onmessage = async ({ data }: MessageEvent<PictureOrder>) => {
  self.postMessage(await makeSmaller(data).catch(() => null));
};
