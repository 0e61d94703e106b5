import { drawStreets, type Tile } from "@/shared/street_plan";

export interface TileOrder {
  id: number;
  tile: Tile;
  size: number;
  sharpness: number;
}

/** Web Worker: draws map tiles off the main thread, so that the map moves smoothly. */
self.onmessage = ({ data: { id, tile, size, sharpness } }: MessageEvent<TileOrder>) => {
  const canvas = new OffscreenCanvas(size * sharpness, size * sharpness);
  const context = canvas.getContext("2d", { alpha: false })!;
  context.scale(sharpness, sharpness);
  drawStreets(context, tile, size);
  const picture = canvas.transferToImageBitmap();
  self.postMessage({ id, picture }, { transfer: [picture] });
};
