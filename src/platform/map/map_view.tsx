import { type MouseEvent, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { pause } from "@/core/pause";
import { Spinner } from "@/core/spinner";
import type { LeafletMap } from "./leaflet_map";

export interface MapPosition {
  latitude: number;
  longitude: number;
}

/** The centre of the map and its zoom level: at 17, the screen is some 350 metres wide. */
export interface MapCamera extends MapPosition {
  zoom: number;
}

export interface MapMarker {
  id: string | number;
  position: MapPosition;
  /** The middle of its lower edge is at the position. */
  element: ReactNode;
  /** In front of the others. */
  isRaised?: boolean;
  onTap?: () => void;
}

interface MapProps {
  /** The map moves when this changes. */
  camera: MapCamera;
  markers?: readonly MapMarker[];
  /** A blue dot. */
  ownPosition?: MapPosition | null;
  /** Neither moves nor zooms: the page scrolls instead. */
  isStill?: boolean;
  /** Called when the user begins to move or zoom. */
  onMoveStart?: () => void;
  /** Called after every move, the user's or the app's. */
  onCameraSettled?: (camera: MapCamera) => void;
  /** A tap on the map, not on a marker. */
  onTap?: (position: MapPosition) => void;
}

const RETRY = 3000;
const FRONT = 2_000_000;

/** Loaded on demand, since Leaflet needs a browser; this starts it early. */
void import("./leaflet_map").catch(() => {});

async function loadMap(isWanted: () => boolean, onDelay: () => void): Promise<typeof LeafletMap> {
  while (true) {
    try {
      return (await import("./leaflet_map")).LeafletMap;
    } catch (error) {
      if (!isWanted()) throw error;
      onDelay();
      await pause(RETRY);
    }
  }
}

/** A map that fills its parent. */
export function MapView({ camera, markers = [], ownPosition, isStill = false, ...events }: MapProps) {
  const ground = useRef<HTMLDivElement>(null);
  const [map, setMap] = useState<LeafletMap | null>(null);
  const [isLate, setLate] = useState(false);
  const latest = useRef({ camera, events });
  latest.current = { camera, events };

  // No cleanup: the map must survive while its page is hidden (`Activity`).
  useEffect(() => {
    if (map) return;
    let isWanted = true;
    loadMap(
      () => isWanted,
      () => setLate(true),
    ).then(
      (Drawn) => {
        if (!isWanted || !ground.current) return;
        setMap(new Drawn(ground.current, latest.current.camera, isStill, () => latest.current.events));
      },
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [map, isStill]);

  useEffect(() => map?.followSize(), [map]);

  const { latitude, longitude, zoom } = camera;
  useEffect(() => map?.moveTo({ latitude, longitude, zoom }), [map, latitude, longitude, zoom]);

  return (
    <div className={`relative isolate size-full overflow-hidden bg-[#F4F2EE] ${isStill ? "" : "takes-touches"}`}>
      <div ref={ground} className="size-full" />
      {!map && (
        <div
          className="absolute inset-0 flex animate-late flex-col items-center justify-center gap-8 text-13 text-ink-faint"
          role="status"
          aria-label="加载中"
        >
          <Spinner className="size-20" />
          {isLate && "地图加载失败，正在重试"}
        </div>
      )}
      {map &&
        createPortal(
          <>
            {ownPosition && <Marker map={map} id="own" position={ownPosition} element={<OwnDot />} />}
            {markers.map((marker) => (
              <Marker key={marker.id} map={map} {...marker} />
            ))}
          </>,
          map.pane,
        )}
    </div>
  );
}

function Marker({ map, position, element, isRaised, onTap }: MapMarker & { map: LeafletMap }) {
  const pin = useRef<HTMLDivElement & HTMLButtonElement>(null);
  const { latitude, longitude } = position;
  useLayoutEffect(() => map.pin(pin.current!, { latitude, longitude }), [map, latitude, longitude]);
  const look = {
    ref: pin,
    className: "map-pin leaflet-zoom-animated",
    style: { zIndex: isRaised ? FRONT : Math.round((90 - latitude) * 10_000) }, // southern markers are in front
  };
  if (!onTap) return <div {...look}>{element}</div>;
  const tap = (event: MouseEvent) => {
    event.stopPropagation(); // the map has not been tapped
    if (!map.hasJustMoved) onTap();
  };
  return (
    <button type="button" {...look} onClick={tap}>
      {element}
    </button>
  );
}

const OwnDot = () => (
  <div className="size-18 translate-y-1/2 rounded-full border-3 border-white bg-[#2F80ED] shadow-[0_0_0_8px_rgb(47_128_237/0.16),0_1px_4px_rgb(0_0_0/0.3)]" />
);
