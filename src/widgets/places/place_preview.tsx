import { type ReactNode, useEffect, useRef, useState } from "react";
import { isOnMap } from "@/actions/directions";
import { MapView } from "@/platform/map/map_view";
import { VelmoraImage } from "../velmora_image";

/** The page slides in for so long; a map that is drawn meanwhile would make it stutter. */
const ARRIVAL = 350;

interface Props {
  place: { latitude: number | null; longitude: number | null };
  address: string;
  /** What stands on the place, and alone where nobody knows the place; the address by itself. */
  mark?: ReactNode;
  onTap: () => void;
  className?: string;
}

/** A small still map of a place, drawn when it comes near to sight; a tap opens the large one. */
export function PlacePreview({
  place,
  address,
  mark = <CompanyMapMark title={address} />,
  onTap,
  className = "h-159 rounded-8",
}: Props) {
  const frame = useRef<HTMLButtonElement>(null);
  const [isNear, setNear] = useState(false);
  useEffect(() => {
    const button = frame.current!;
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && setNear(true), {
      root: button.closest("main"),
      rootMargin: "300px",
    });
    const timer = setTimeout(() => observer.observe(button), ARRIVAL);
    return () => {
      clearTimeout(timer);
      observer.disconnect();
    };
  }, []);

  return (
    <button
      ref={frame}
      type="button"
      aria-label={`在地图上查看${address}`}
      className={`block w-full overflow-hidden bg-[#F3F1EC] ${className}`}
      onClick={onTap}
    >
      {!isOnMap(place)
        ? mark
        : isNear && (
            <span className="pointer-events-none block size-full">
              <MapView
                isStill
                camera={{ ...at(place), zoom: 18 }}
                markers={[{ id: 0, position: at(place), element: mark }]}
              />
            </span>
          )}
    </button>
  );
}

const at = ({ latitude, longitude }: { latitude: number; longitude: number }) => ({ latitude, longitude });

/** A place on a map, its pin's point below. */
export const CompanyMapMark = ({ title }: { title: string }) => (
  <span className="inline-flex flex-col items-center gap-2">
    <span className="max-w-150 rounded-12 bg-white px-13 py-3 text-center text-11 text-ink-soft">
      <span className="line-clamp-3">{title}</span>
    </span>
    <VelmoraImage source="assets/images/location.svg" width={14} height={18} color="var(--color-brand)" />
  </span>
);
