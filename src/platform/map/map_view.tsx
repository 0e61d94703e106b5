import { type MouseEvent, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { pause } from "@/core/pause";
import { Spinner } from "@/core/spinner";
import type { DrawnMap } from "./drawn_map";

export interface MapPosition {
  latitude: number;
  longitude: number;
}

/** Where the map looks; at zoom 17 the drawing's width shows some 350 metres. */
export interface MapCamera extends MapPosition {
  zoom: number;
}

export interface MapMarker {
  id: string | number;
  position: MapPosition;
  /** What stands on the place: its lower middle touches it. */
  element: ReactNode;
  /** Stands before the others. */
  isRaised?: boolean;
  onTap?: () => void;
}

interface MapProps {
  /** Where the map opens. When another place or zoom is given, it moves there. */
  camera: MapCamera;
  markers?: readonly MapMarker[];
  /** Where the user is: a blue dot. */
  ownPosition?: MapPosition | null;
  /** A picture of the map: it neither moves nor zooms, and the page under the finger scrolls. */
  isStill?: boolean;
  /** The user has begun to move or zoom the map. */
  onMoveStart?: () => void;
  /** The map has come to rest, whoever moved it. */
  onCameraSettled?: (camera: MapCamera) => void;
  /** A tap beside the markers. */
  onTap?: (position: MapPosition) => void;
}

const RETRY = 3000;
/** Before all others. */
const FRONT = 2_000_000;

/** A script of its own, as its library needs a browser; it is on its way before the first map asks for it. */
void import("./drawn_map").catch(() => {});

async function loadMap(isWanted: () => boolean, onDelay: () => void): Promise<typeof DrawnMap> {
  while (true) {
    try {
      return (await import("./drawn_map")).DrawnMap;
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
  const [map, setMap] = useState<DrawnMap | null>(null);
  const [isLate, setLate] = useState(false);
  const latest = useRef({ camera, events });
  latest.current = { camera, events };

  // The map stays while its page is hidden, and goes with the element that it is drawn in.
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
  useEffect(() => map?.look({ latitude, longitude, zoom }), [map, latitude, longitude, zoom]);

  return (
    <div className="relative isolate size-full overflow-hidden bg-[#F4F2EE]">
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

function Marker({ map, position, element, isRaised, onTap }: MapMarker & { map: DrawnMap }) {
  const pin = useRef<HTMLDivElement & HTMLButtonElement>(null);
  const { latitude, longitude } = position;
  useLayoutEffect(() => map.pin(pin.current!, { latitude, longitude }), [map, latitude, longitude]);
  const look = {
    ref: pin,
    className: "map-pin leaflet-zoom-animated",
    style: { zIndex: isRaised ? FRONT : Math.round((90 - latitude) * 10_000) }, // the southern ones stand in front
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
