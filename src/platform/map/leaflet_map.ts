import {
  Browser,
  Control,
  DomUtil,
  type GridLayer,
  LatLng,
  Map as Leaflet,
  TileLayer,
  type ZoomAnimEvent,
  type ZoomPanOptions,
} from "leaflet";
import "leaflet/dist/leaflet.css";
import "./leaflet_map.css";
import { mapGround } from "./map_ground";
import type { MapCamera, MapPosition } from "./map_view";

export interface MapEvents {
  onMoveStart?: () => void;
  onCameraSettled?: (camera: MapCamera) => void;
  onTap?: (position: MapPosition) => void;
}

/** As long as Leaflet's own zoom animation. */
const MOVE_SECONDS = 0.25;
/** In milliseconds: markers wait no longer for the streets. */
const TIMEOUT = 1000;
/** Moves over more screens, or out by more zoom levels, are not animated: there would be nothing to see on the way. */
const [FAR, HIGH] = [10, 1];

// No 3D transforms: each tile and marker would become a compositor layer. The stylesheet names the few that are needed.
Object.assign(Browser, { ie3d: true });

/** Wraps Leaflet, the map library, for `MapView`. */
export class LeafletMap {
  private readonly map: Leaflet;
  private readonly streets: GridLayer;
  private readonly pins = new Map<HTMLElement, LatLng>();
  private isMovingTo = false;
  /** The click that is coming ends a drag. */
  hasJustMoved = false;

  constructor(
    private readonly ground: HTMLElement,
    { latitude, longitude, zoom }: MapCamera,
    isStill: boolean,
    private readonly events: () => MapEvents,
  ) {
    const { layer, crs, credit } = mapGround();
    this.map = new Leaflet(ground, {
      crs,
      center: [latitude, longitude],
      zoom,
      minZoom: 9,
      maxZoom: 19,
      zoomSnap: 0, // any zoom level
      zoomControl: false,
      attributionControl: false,
      fadeAnimation: layer instanceof TileLayer,
      trackResize: false, // see `followSize`
      dragging: !isStill,
      touchZoom: !isStill,
      doubleClickZoom: !isStill,
      scrollWheelZoom: !isStill,
      boxZoom: false,
      keyboard: false,
    });
    if (credit) new Control.Attribution({ prefix: credit, position: "bottomleft" }).addTo(this.map);
    this.streets = layer;
    this.hideUntilDrawn();
    this.streets.addTo(this.map);

    this.map.on("movestart", () => this.events().onMoveStart?.()); // by the user alone: `moveTo` fires none
    this.map.on("moveend", () => this.isMovingTo || this.events().onCameraSettled?.(this.camera));
    this.map.on("click", ({ latlng }) => this.events().onTap?.({ latitude: latlng.lat, longitude: latlng.lng }));
    this.map.on("dragend", () => {
      this.hasJustMoved = true;
      setTimeout(() => (this.hasJustMoved = false));
    });
    this.map.on("zoom viewreset", this.placePins);
    this.map.on("zoomanim", this.animatePins);
    // After a pinch there is nothing to animate, and touches would be ignored until the animation ends.
    this.map.on("zoomanim", ({ zoom }) => zoom === this.map.getZoom() && queueMicrotask(() => this.endZoom()));
  }

  /** No markers without streets below them, and no streets tile by tile. */
  private hideUntilDrawn() {
    const { style } = this.map.getPane(this.streets instanceof TileLayer ? "markerPane" : "mapPane")!;
    const show = () => style.removeProperty("visibility");
    style.visibility = "hidden";
    this.streets.once("load", show);
    setTimeout(show, TIMEOUT);
  }

  private get camera(): MapCamera {
    const { lat, lng } = this.map.getCenter();
    return { latitude: lat, longitude: lng, zoom: this.map.getZoom() };
  }

  moveTo({ latitude, longitude, zoom }: MapCamera) {
    const size = this.map.getSize();
    const way = this.map.latLngToContainerPoint([latitude, longitude]).distanceTo(size.divideBy(2));
    if (way < 1 && Math.abs(zoom - this.map.getZoom()) < 0.01) return;
    const animate = way < FAR * size.y && this.map.getZoom() - zoom <= HIGH;
    const how = { animate, duration: MOVE_SECONDS, noMoveStart: true };
    this.isMovingTo = true; // the end of a running animation is no `onCameraSettled`
    this.endZoom();
    this.map.setView([latitude, longitude], zoom, { pan: how, zoom: how } as ZoomPanOptions);
    this.isMovingTo = false;
    if (animate) return;
    this.hideUntilDrawn();
    this.events().onCameraSettled?.(this.camera);
  }

  /** Leaflet ignores a zoom while another one is animated. */
  private endZoom() {
    (this.map as unknown as { _onZoomTransitionEnd(): void })._onZoomTransitionEnd();
  }

  /** Keeps the centre when the element is resized; a hidden page has no size. */
  followSize(): () => void {
    const observer = new ResizeObserver(() => this.ground.clientWidth > 0 && this.map.invalidateSize(false));
    observer.observe(this.ground);
    return () => observer.disconnect();
  }

  /** Where the markers are drawn. */
  get pane(): HTMLElement {
    return this.map.getPane("markerPane")!;
  }

  /** Keeps a marker's element at its position. Returns what removes it. */
  pin(element: HTMLElement, { latitude, longitude }: MapPosition): () => void {
    const place = new LatLng(latitude, longitude);
    this.pins.set(element, place);
    DomUtil.setPosition(element, this.map.latLngToLayerPoint(place));
    return () => void this.pins.delete(element);
  }

  private readonly placePins = () => {
    for (const [element, place] of this.pins) DomUtil.setPosition(element, this.map.latLngToLayerPoint(place));
  };

  /** During a zoom animation. */
  private readonly animatePins = ({ center, zoom }: ZoomAnimEvent) => {
    const origin = this.map.project(center, zoom).subtract(this.map.getSize().divideBy(2));
    const pane = DomUtil.getPosition(this.map.getPane("mapPane")!);
    for (const [element, place] of this.pins) {
      DomUtil.setPosition(element, this.map.project(place, zoom).subtract(origin).subtract(pane).round());
    }
  };
}
