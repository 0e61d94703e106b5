import { type Coords, GridLayer } from "leaflet";
import { pause } from "@/core/pause";
import type { TileOrder } from "./street_worker";

/** One pixel more than a tile, so that there are no gaps. */
const SIZE = 257;
const RETRY = 1000;

type Done = (error: undefined, tile: HTMLElement) => void;

/** Map tiles drawn by the app itself, in a Web Worker, when no tile server is set. */
export class StreetLayer extends GridLayer {
  private static worker: Worker | undefined;
  private static readonly waiting = new Map<number, { order: TileOrder; show: (picture: ImageBitmap) => void }>();
  private static count = 0;

  override createTile({ x, y, z }: Coords, done: Done): HTMLElement {
    const tile = document.createElement("div");
    const canvas = document.createElement("canvas");
    canvas.style.width = canvas.style.height = `${SIZE}px`;
    tile.append(canvas);
    StreetLayer.draw({ x, y, z }, (picture) => {
      canvas.width = picture.width;
      canvas.height = picture.height;
      canvas.getContext("bitmaprenderer")?.transferFromImageBitmap(picture);
      done(undefined, tile);
    });
    return tile;
  }

  private static draw(tile: TileOrder["tile"], show: (picture: ImageBitmap) => void) {
    const id = ++StreetLayer.count;
    const order: TileOrder = { id, tile, size: SIZE, sharpness: Math.min(2, devicePixelRatio) };
    StreetLayer.waiting.set(id, { order, show });
    StreetLayer.worker ??= StreetLayer.start();
    StreetLayer.worker.postMessage(order);
  }

  private static start(): Worker {
    const worker = new Worker(new URL("./street_worker.ts", import.meta.url), { type: "module" });
    worker.onmessage = ({ data: { id, picture } }) => {
      StreetLayer.waiting.get(id)?.show(picture);
      StreetLayer.waiting.delete(id);
    };
    worker.onerror = async ({ message }) => {
      if (message) return; // an error in the script; without a message, the script could not be loaded
      await pause(RETRY);
      const next = StreetLayer.start();
      StreetLayer.worker = next;
      for (const { order } of StreetLayer.waiting.values()) next.postMessage(order);
    };
    return worker;
  }
}
