import {
  Browser,
  Control,
  type Coords,
  DivIcon,
  GridLayer,
  Map as LeafletMap,
  Marker,
  TileLayer,
  type ZoomPanOptions,
} from "leaflet";
import "leaflet/dist/leaflet.css";
import "./drawn_map.css";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { MapCamera, MapPosition } from "./map_view";
import { drawStreets } from "./street_plan";

export interface MapEvents {
  onMoveStart?: () => void;
  onCameraSettled?: (camera: MapCamera) => void;
  onTap?: (position: MapPosition) => void;
}

/** What the sources of map tiles want to be named as. */
const credits = [
  ["openstreetmap", "© OpenStreetMap"],
  ["autonavi", "© 高德地图"],
] as const;

/** A move of the camera takes 250 ms; the library gives a change of zoom the same. */
const MOVE_SECONDS = 0.25;
/** A leap over more screens than this is no movement to the eye. */
const FAR = 10;

// The third dimension would give every tile and marker a layer of its own; the stylesheet says which there are.
Object.assign(Browser, { ie3d: true });

/** The map library, as far as the app needs it. */
export class DrawnMap {
  private readonly map: LeafletMap;
  private isLooking = false;

  constructor(
    private readonly ground: HTMLElement,
    { latitude, longitude, zoom }: MapCamera,
    isStill: boolean,
    private readonly events: () => MapEvents,
  ) {
    const { mapTiles } = EnvConfig.current;
    this.map = new LeafletMap(ground, {
      center: [latitude, longitude],
      zoom,
      minZoom: 10,
      maxZoom: 19,
      zoomSnap: 0, // it stays where the fingers leave it
      zoomControl: false,
      attributionControl: false,
      fadeAnimation: mapTiles !== "",
      trackResize: false, // see `followSize`
      dragging: !isStill,
      touchZoom: !isStill,
      doubleClickZoom: !isStill,
      scrollWheelZoom: !isStill,
      boxZoom: false,
      keyboard: !isStill,
    });
    const credit = credits.find(([source]) => mapTiles.includes(source))?.[1];
    if (credit) new Control.Attribution({ prefix: credit, position: "bottomleft" }).addTo(this.map);
    const ways = { updateWhenIdle: false, updateWhenZooming: false, keepBuffer: 2 };
    if (mapTiles) new TileLayer(mapTiles, { ...ways, maxZoom: 19 }).addTo(this.map);
    else new StreetLayer(ways).addTo(this.map);

    this.map.on("movestart", () => this.events().onMoveStart?.()); // `look` moves without it
    this.map.on("moveend", () => this.isLooking || this.events().onCameraSettled?.(this.camera));
    this.map.on("click", ({ latlng }) => this.events().onTap?.({ latitude: latlng.lat, longitude: latlng.lng }));
    // After a pinch nothing is left to animate, and the next touch need not wait for it.
    this.map.on("zoomanim", ({ zoom }) => zoom === this.map.getZoom() && queueMicrotask(() => this.endZoom()));
  }

  private get camera(): MapCamera {
    const { lat, lng } = this.map.getCenter();
    return { latitude: lat, longitude: lng, zoom: this.map.getZoom() };
  }

  look({ latitude, longitude, zoom }: MapCamera) {
    const size = this.map.getSize();
    const way = this.map.latLngToContainerPoint([latitude, longitude]).distanceTo(size.divideBy(2));
    if (way < 1 && Math.abs(zoom - this.map.getZoom()) < 0.01) return;
    const animate = way < FAR * size.y;
    const how = { animate, duration: MOVE_SECONDS, noMoveStart: true };
    this.isLooking = true; // what it breaks off has not come to rest
    this.endZoom();
    this.map.setView([latitude, longitude], zoom, { pan: how, zoom: how } as ZoomPanOptions);
    this.isLooking = false;
  }

  /** A change of zoom that is under way would swallow the next one. */
  private endZoom() {
    (this.map as unknown as { _onZoomTransitionEnd(): void })._onZoomTransitionEnd();
  }

  /** Keeps the middle in the middle; a hidden page has no size. */
  followSize(): () => void {
    const observer = new ResizeObserver(() => this.ground.clientWidth > 0 && this.map.invalidateSize(false));
    observer.observe(this.ground);
    return () => observer.disconnect();
  }

  createPin(position: MapPosition, isTappable: boolean): Pin {
    return new Pin(this.map, position, isTappable);
  }
}

/** An element that stands on a place of the map. */
export class Pin {
  readonly element = document.createElement("div");
  onTap: (() => void) | undefined;
  private readonly marker: Marker;

  constructor(
    private readonly map: LeafletMap,
    { latitude, longitude }: MapPosition,
    isTappable: boolean,
  ) {
    this.marker = new Marker([latitude, longitude], {
      icon: new DivIcon({ html: this.element, className: "map-pin", iconSize: undefined }),
      interactive: isTappable,
      keyboard: isTappable,
      autoPanOnFocus: false,
    });
    this.marker.on("click", () => this.onTap?.());
    this.marker.on("keypress", ({ originalEvent }) => originalEvent.key === "Enter" && this.onTap?.());
  }

  /** Returns what takes it off again. */
  add(): () => void {
    this.marker.addTo(this.map);
    return () => void this.marker.remove();
  }

  moveTo({ latitude, longitude }: MapPosition) {
    this.marker.setLatLng([latitude, longitude]);
  }

  raise(isRaised: boolean) {
    this.marker.setZIndexOffset(isRaised ? 10_000 : 0);
  }
}

/** How long the drawing may take of a frame, in milliseconds. */
const SHARE = 5;
/** One pixel over its neighbour, so that no seam shows between two. */
const TILE = 257;

/** Draws the streets tile by tile, a few in each frame, so that a moving map does not stall. */
class StreetLayer extends GridLayer {
  private waiting: (() => void)[] = [];
  /** Canvases of tiles that have left the map: a new one costs more than its drawing. */
  private readonly spare: Element[] = [];

  override createTile(coords: Coords, done: (error: undefined, tile: HTMLElement) => void): HTMLElement {
    const tile = document.createElement("div");
    if (this.waiting.length === 0) requestAnimationFrame(this.draw);
    this.waiting.push(() => {
      if (!tile.isConnected) return;
      const canvas = (this.spare.pop() as HTMLCanvasElement | undefined) ?? createCanvas();
      drawStreets(canvas.getContext("2d")!, coords, TILE);
      tile.append(canvas);
      done(undefined, tile);
    });
    return tile;
  }

  private readonly draw = () => {
    const start = performance.now();
    while (this.waiting.length > 0 && performance.now() - start < SHARE) this.waiting.shift()?.();
    if (this.waiting.length > 0) requestAnimationFrame(this.draw);
  };

  override onAdd(map: LeafletMap): this {
    this.on("tileunload", ({ tile }) => this.spare.push(...tile.children));
    return super.onAdd(map);
  }
}

function createCanvas(): HTMLCanvasElement {
  const sharpness = Math.min(2, devicePixelRatio);
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = TILE * sharpness;
  canvas.style.width = canvas.style.height = `${TILE}px`;
  canvas.getContext("2d", { alpha: false, willReadFrequently: true })?.scale(sharpness, sharpness);
  return canvas;
}
