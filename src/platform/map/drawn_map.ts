import {
  Browser,
  Control,
  DomUtil,
  type GridLayer,
  LatLng,
  Map as LeafletMap,
  TileLayer,
  type ZoomAnimEvent,
  type ZoomPanOptions,
} from "leaflet";
import "leaflet/dist/leaflet.css";
import "./drawn_map.css";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { MapCamera, MapPosition } from "./map_view";
import { StreetLayer } from "./street_layer";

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
/** Nothing waits longer for streets that are slow or lost. */
const PATIENCE = 1000;
/** A leap over more screens than this is no movement to the eye, and one up by more levels would show bare ground. */
const [FAR, HIGH] = [10, 1];

// The third dimension would give every tile and marker a layer of its own; the stylesheet says which there are.
Object.assign(Browser, { ie3d: true });

/** The map library, as far as the app needs it. */
export class DrawnMap {
  private readonly map: LeafletMap;
  private readonly streets: GridLayer;
  private readonly pins = new Map<HTMLElement, LatLng>();
  private isLooking = false;
  /** The press that is ending has moved the map, and is no tap. */
  hasJustMoved = false;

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
      minZoom: 9,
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
      keyboard: false,
    });
    const credit = credits.find(([source]) => mapTiles.includes(source))?.[1];
    if (credit) new Control.Attribution({ prefix: credit, position: "bottomleft" }).addTo(this.map);
    const ways = { updateWhenIdle: false, updateWhenZooming: false, keepBuffer: 2 };
    this.streets = mapTiles ? new TileLayer(mapTiles, { ...ways, maxZoom: 19 }) : new StreetLayer(ways);
    this.hideUntilDrawn();
    this.streets.addTo(this.map);

    this.map.on("movestart", () => this.events().onMoveStart?.()); // `look` moves without it
    this.map.on("moveend", () => this.isLooking || this.events().onCameraSettled?.(this.camera));
    this.map.on("click", ({ latlng }) => this.events().onTap?.({ latitude: latlng.lat, longitude: latlng.lng }));
    this.map.on("dragend", () => {
      this.hasJustMoved = true;
      setTimeout(() => (this.hasJustMoved = false));
    });
    this.map.on("zoom viewreset", this.placePins);
    this.map.on("zoomanim", this.animatePins);
    // After a pinch nothing is left to animate, and the next touch need not wait for it.
    this.map.on("zoomanim", ({ zoom }) => zoom === this.map.getZoom() && queueMicrotask(() => this.endZoom()));
  }

  /** Markers come once there are streets below them, and streets that are drawn here come in one piece. */
  private hideUntilDrawn() {
    const { style } = this.map.getPane(this.streets instanceof StreetLayer ? "mapPane" : "markerPane")!;
    const show = () => style.removeProperty("visibility");
    style.visibility = "hidden";
    this.streets.once("load", show);
    setTimeout(show, PATIENCE);
  }

  private get camera(): MapCamera {
    const { lat, lng } = this.map.getCenter();
    return { latitude: lat, longitude: lng, zoom: this.map.getZoom() };
  }

  look({ latitude, longitude, zoom }: MapCamera) {
    const size = this.map.getSize();
    const way = this.map.latLngToContainerPoint([latitude, longitude]).distanceTo(size.divideBy(2));
    if (way < 1 && Math.abs(zoom - this.map.getZoom()) < 0.01) return;
    const animate = way < FAR * size.y && this.map.getZoom() - zoom <= HIGH;
    const how = { animate, duration: MOVE_SECONDS, noMoveStart: true };
    this.isLooking = true; // what it breaks off has not come to rest
    this.endZoom();
    this.map.setView([latitude, longitude], zoom, { pan: how, zoom: how } as ZoomPanOptions);
    this.isLooking = false;
    if (animate) return;
    this.hideUntilDrawn();
    this.events().onCameraSettled?.(this.camera);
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

  /** Where the markers are drawn. */
  get pane(): HTMLElement {
    return this.map.getPane("markerPane")!;
  }

  /** Keeps an element on its place, whatever the map does. Returns what lets go of it. */
  pin(element: HTMLElement, { latitude, longitude }: MapPosition): () => void {
    const place = new LatLng(latitude, longitude);
    this.pins.set(element, place);
    DomUtil.setPosition(element, this.map.latLngToLayerPoint(place));
    return () => void this.pins.delete(element);
  }

  private readonly placePins = () => {
    for (const [element, place] of this.pins) DomUtil.setPosition(element, this.map.latLngToLayerPoint(place));
  };

  /** They glide along with a change of zoom. */
  private readonly animatePins = ({ center, zoom }: ZoomAnimEvent) => {
    const origin = this.map.project(center, zoom).subtract(this.map.getSize().divideBy(2));
    const pane = DomUtil.getPosition(this.map.getPane("mapPane")!);
    for (const [element, place] of this.pins) {
      DomUtil.setPosition(element, this.map.project(place, zoom).subtract(origin).subtract(pane).round());
    }
  };
}
