import { useId, useSyncExternalStore } from "react";
import { asset, onMended, reportBroken } from "@/assets";

/** So an address begins that holds the drawing itself. */
const DRAWN = "data:image/svg+xml,";

interface DrawingProps {
  /** As `asset` takes it. */
  source: string;
  /** Paints its shapes in one colour. */
  color?: string;
  /** What a screen reader says; most drawings stand beside their text and say nothing. */
  alt?: string;
  className?: string;
}

/**
 * A bundled drawing as a part of the page. As a picture, each would be a document of its own to the browser, which takes a slow
 * phone 20 ms. Only one that moves is better off so: it rests while it is out of sight.
 */
export function Drawing({ source, color, alt = "", className = "size-full" }: DrawingProps) {
  const id = useId();
  const address = asset(source);
  if (!address.startsWith(DRAWN)) return <Picture source={source} color={color} alt={alt} className={className} />;
  const drawn = decodeURIComponent(address.slice(DRAWN.length)).replace(/(id='|url\(#)/g, `$1${id}`);
  return (
    <span
      role="img"
      aria-label={alt}
      aria-hidden={!alt}
      className={`pointer-events-none block *:size-full ${className}`}
      style={{ color }}
      dangerouslySetInnerHTML={{ __html: color ? drawn.replace(/='#\w+/g, "='currentColor") : drawn }}
    />
  );
}

/** Early on, only the first screens' drawings are held by their addresses. One that does not come is shown once all are here. */
function Picture({ source, color, alt, className }: DrawingProps) {
  const address = useSyncExternalStore(onMended, () => asset(source));
  if (!address) return null;
  const mask = `url("${address}") center / contain no-repeat`;
  if (color) return <span className={`block ${className}`} style={{ background: color, mask }} />;
  return (
    <img
      src={address}
      alt={alt}
      draggable={false}
      className={`block max-w-none object-contain ${className}`}
      onError={({ currentTarget: { style } }) => {
        style.visibility = "hidden"; // rather than a torn sheet of paper
        reportBroken();
      }}
      onLoad={({ currentTarget: { style } }) => {
        style.visibility = "";
      }}
    />
  );
}
