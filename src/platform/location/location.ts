import { standIns } from "../stand_in/stand_ins";

/** In GCJ-02, the coordinates of Chinese maps, as everywhere in the app. */
export interface Place {
  latitude: number;
  longitude: number;
  accuracy: number;
}

const TIMEOUT = 10_000;

let isRefused = false;
/** Whether the last search was refused, or never answered: inside another app that comes without a question to the user. */
export const wasRefused = () => isRefused;

/** The current position, never a cached one: sign-in at an interview depends on it. Null when there is none. */
export async function locate(): Promise<Place | null> {
  const sent = await standIns.place();
  if (sent) return { ...sent, accuracy: 10 };
  const [coords, grid] = await Promise.all([fix(), import("./chinese_grid").catch(() => null)]);
  return coords && grid && { ...grid.toChinese(coords), accuracy: coords.accuracy };
}

function fix(): Promise<GeolocationCoordinates | null> {
  return new Promise((resolve) => {
    isRefused = true;
    if (typeof window === "undefined" || !window.navigator.geolocation) return resolve(null);
    // Some browsers never call back while the permission prompt is open.
    setTimeout(() => resolve(null), TIMEOUT + 1000);
    const answer = (coords: GeolocationCoordinates | null, isAllowed = true) => {
      isRefused = !isAllowed;
      resolve(coords);
    };
    window.navigator.geolocation.getCurrentPosition(
      ({ coords }) => answer(coords),
      ({ code, PERMISSION_DENIED }) => answer(null, code !== PERMISSION_DENIED),
      { enableHighAccuracy: true, timeout: TIMEOUT, maximumAge: 0 },
    );
  });
}
