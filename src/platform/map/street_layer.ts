import { type Coords, GridLayer } from "leaflet";
import { pause } from "@/core/pause";
import type { TileOrder } from "./street_worker";

/** One pixel over its neighbour, so that no seam shows between two. */
const SIZE = 257;
const RETRY = 1000;

type Done = (error: undefined, tile: HTMLElement) => void;

/** The streets that the map shows when no tiles are set; one worker draws them for every map. */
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
      if (message) return; // it has run; a script that did not come says nothing, and what waits for it is drawn by the next one
      await pause(RETRY);
      const next = StreetLayer.start();
      StreetLayer.worker = next;
      for (const { order } of StreetLayer.waiting.values()) next.postMessage(order);
    };
    return worker;
  }
}
