import { standIns } from "../stand_in/stand_ins";

/** In GCJ-02, the coordinates of Chinese maps, as everywhere in the app. */
export interface Place {
  latitude: number;
  longitude: number;
  accuracy: number;
}

const TIMEOUT = 10_000;

/** The current position, never a cached one: sign-in at an interview depends on it. Null when there is none. */
export async function locate(): Promise<Place | null> {
  const sent = await standIns.place();
  if (sent) return { ...sent, accuracy: 10 };
  const [coords, grid] = await Promise.all([fix(), import("./chinese_grid").catch(() => null)]);
  return coords && grid && { ...grid.toChinese(coords), accuracy: coords.accuracy };
}

function fix(): Promise<GeolocationCoordinates | null> {
  return new Promise((resolve) => {
    if (typeof window === "undefined" || !window.navigator.geolocation) return resolve(null);
    // Some browsers never call back while the permission prompt is open.
    setTimeout(() => resolve(null), TIMEOUT + 1000);
    window.navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(coords),
      () => resolve(null),
      { enableHighAccuracy: true, timeout: TIMEOUT, maximumAge: 0 },
    );
  });
}
