import { version } from "../../../package.json";

const window_ = typeof window === "undefined" ? undefined : window;

let isClosing = false;
window_?.addEventListener("pagehide", () => (isClosing = true));
window_?.addEventListener("pageshow", () => (isClosing = false));

/** The phone and browser: network, visibility, clipboard. */
export const device = {
  isIOS: /iPhone|iPad|iPod/.test(window_?.navigator.userAgent ?? ""),
  /** Opened from the home screen, where no browser shows an address bar. */
  isOnHomeScreen:
    !!window_ &&
    (matchMedia("(display-mode: standalone)").matches || ("standalone" in navigator && navigator.standalone === true)),
  /** A computer, with a keyboard that has more keys than a phone's. */
  hasMouse: !!window_ && matchMedia("(pointer: fine)").matches,
  /** The app's version name. */
  version,
  /** The address of the start script, which differs for each build; null in development. */
  startScript: (): string | null => window_?.document.getElementById("start")?.getAttribute("href") ?? null,
  hasConnection: (): boolean => window_?.navigator.onLine ?? true,
  /** Calls when the phone is online again; returns what unsubscribes. */
  onConnected(listener: () => void): () => void {
    window_?.addEventListener("online", listener);
    return () => window_?.removeEventListener("online", listener);
  },
  /** In the foreground. */
  isInSight: (): boolean => !window_?.document.hidden,
  /** Calls when the app is in the foreground again; returns what unsubscribes. */
  onInSight(listener: () => void): () => void {
    const look = () => device.isInSight() && listener();
    window_?.document.addEventListener("visibilitychange", look);
    return () => window_?.document.removeEventListener("visibilitychange", look);
  },
  /** Being closed or reloaded: requests need `keepalive`. */
  isClosing: (): boolean => isClosing,
  onClosing(listener: () => void): () => void {
    window_?.addEventListener("pagehide", listener);
    return () => window_?.removeEventListener("pagehide", listener);
  },
  /** Opens an address in another app: phone, messages, a map. */
  openOutside(url: string) {
    if (!/^(tel:|sms:|https?:\/\/)/i.test(url)) return;
    window_?.open(url, /^http/i.test(url) ? "_blank" : "_self", "noopener");
  },
  /** To the clipboard; false when the browser refuses. */
  async copy(text: string): Promise<boolean> {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch {
      return false;
    }
  },
};
