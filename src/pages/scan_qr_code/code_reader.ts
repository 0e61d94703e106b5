import decodeQR from "qr/decode.js";

/** The browser's own reader, which some have: it knows every kind of code. */
interface BarcodeReader {
  detect(source: ImageBitmapSource): Promise<{ rawValue: string }[]>;
}
declare const BarcodeDetector: { new (): BarcodeReader; getSupportedFormats(): Promise<string[]> } | undefined;

let known: Promise<BarcodeReader | null> | undefined;
const barcodeReader = async () => {
  if (typeof BarcodeDetector === "undefined") return null;
  const formats = await BarcodeDetector.getSupportedFormats().catch(() => []);
  return formats.length > 0 ? new BarcodeDetector() : null;
};

/** The text of the QR code in a picture, which may be turned, tilted and unevenly lit. */
export function readQrCode(picture: Pick<ImageData, "data" | "width" | "height">): string | null {
  try {
    return decodeQR(picture, { timeLimit: 100 });
  } catch {
    return null;
  }
}

/** The text of the first code in a frame or photo, drawn at most `longest` pixels wide and high; null when there is none. */
export async function readCode(source: HTMLVideoElement | ImageBitmap, longest = 800): Promise<string | null> {
  known ??= barcodeReader();
  const reader = await known;
  try {
    if (reader) return (await reader.detect(source))[0]?.rawValue ?? null;
  } catch {
    known = Promise.resolve(null); // it is there but does not work
  }
  const isVideo = source instanceof HTMLVideoElement;
  const [width, height] = isVideo ? [source.videoWidth, source.videoHeight] : [source.width, source.height];
  const scale = Math.min(1, longest / Math.max(width, height));
  const canvas = new OffscreenCanvas(Math.max(1, width * scale), Math.max(1, height * scale));
  const drawing = canvas.getContext("2d", { willReadFrequently: true })!;
  drawing.drawImage(source, 0, 0, canvas.width, canvas.height);
  return readQrCode(drawing.getImageData(0, 0, canvas.width, canvas.height));
}

/** A code may fill a photo or be a small part of it. */
export async function readPhoto(photo: File): Promise<string | null> {
  const picture = await createImageBitmap(photo);
  for (const longest of [800, 1600, 400]) {
    const text = await readCode(picture, longest);
    if (text !== null) return text;
  }
  return null;
}
