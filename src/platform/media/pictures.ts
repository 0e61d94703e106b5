import { connectionLost, withRetries } from "@/platform/network/transport";
import type { PictureOrder } from "./picture_worker";

/** One at a time: a large photo takes 250 MB while it is read. */
let last: Promise<unknown> = Promise.resolve();

export const pictures = {
  /** Makes a picture ready for upload: upright, resized, without EXIF data. Null when the file is no picture. */
  prepare(file: File, side: number, signal: AbortSignal): Promise<File | null> {
    const prepared = last.then(() => withRetries(() => makeSmaller({ file, side }, signal)));
    last = prepared.catch(() => {});
    return prepared;
  },

  /** Width and height. */
  async sizeOf(address: string): Promise<{ width: number; height: number }> {
    const image = new Image();
    await new Promise((resolve) => {
      image.onload = image.onerror = resolve;
      image.src = address;
    });
    return { width: image.naturalWidth, height: image.naturalHeight };
  },
};

/** In a Web Worker, so that the screen stays responsive. */
async function makeSmaller(order: PictureOrder, signal: AbortSignal): Promise<File | null> {
  signal.throwIfAborted();
  const worker = new Worker(new URL("./picture_worker.ts", import.meta.url), { type: "module" });
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = () => reject(connectionLost()); // its script did not come
      signal.addEventListener("abort", reject);
      worker.postMessage(order);
    });
  } finally {
    worker.terminate();
  }
}
