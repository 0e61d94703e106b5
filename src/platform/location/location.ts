/** What the phone knows of its place. */
export interface Place {
  latitude: number;
  longitude: number;
  accuracy: number;
}

const TIMEOUT = 10_000;
/** An older fix would keep telling somebody who has just arrived that they are still on the way. */
const OLDEST = 5000;

/** One fix; null when the phone can't tell where it is. */
export function locate(): Promise<Place | null> {
  return new Promise((resolve) => {
    if (typeof window === "undefined" || !window.navigator.geolocation) return resolve(null);
    // Some browsers never answer while their question to the user stands open.
    setTimeout(() => resolve(null), TIMEOUT + 1000);
    window.navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(coords),
      () => resolve(null),
      { enableHighAccuracy: true, timeout: TIMEOUT, maximumAge: OLDEST },
    );
  });
}
