import { type Coords, GridLayer } from "leaflet";
import type { TileOrder } from "./street_worker";

/** One pixel over its neighbour, so that no seam shows between two. */
const SIZE = 257;

type Done = (error: undefined, tile: HTMLElement) => void;

/** The streets that the map shows when no tiles are set; one worker draws them for every map. */
export class StreetLayer extends GridLayer {
  private static worker: Worker | undefined;
  private static readonly waiting = new Map<number, (picture: ImageBitmap) => void>();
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
    if (!StreetLayer.worker) {
      StreetLayer.worker = new Worker(new URL("./street_worker.ts", import.meta.url), { type: "module" });
      StreetLayer.worker.onmessage = ({ data: { id, picture } }) => {
        StreetLayer.waiting.get(id)?.(picture);
        StreetLayer.waiting.delete(id);
      };
    }
    const id = ++StreetLayer.count;
    StreetLayer.waiting.set(id, show);
    const order: TileOrder = { id, tile, size: SIZE, sharpness: Math.min(2, devicePixelRatio) };
    StreetLayer.worker.postMessage(order);
  }
}
