import { version } from "../../../package.json";

const window_ = typeof window === "undefined" ? undefined : window;

const agent = window_?.navigator.userAgent ?? "";
const isOnHomeScreen =
  !!window_ &&
  (matchMedia("(display-mode: standalone)").matches || ("standalone" in navigator && navigator.standalone === true));

let isClosing = false;
window_?.addEventListener("pagehide", () => (isClosing = true));
window_?.addEventListener("pageshow", () => (isClosing = false));

/** In milliseconds: whoever hasn't used a computer for so long may have left it with the app open. */
const LEFT_AFTER = 120_000;
let usedAt = Date.now();
const returned = new Set<() => void>();
const use = ({ type, movementX, movementY }: UIEvent & Partial<MouseEvent>) => {
  if (type === "pointermove" && !movementX && !movementY) return; // the page has moved below a resting mouse
  const wasLeft = !device.isWatched();
  usedAt = Date.now();
  if (wasLeft) for (const listener of returned) listener();
};
// From a screen reader there may be nothing but clicks.
for (const type of ["pointermove", "pointerdown", "wheel", "keydown", "click"] as const)
  window_?.addEventListener(type, use, { capture: true, passive: true });
// Whoever brings the app into sight is there, too: `onWatched` hears of that by itself.
window_?.addEventListener("visibilitychange", () => (usedAt = Date.now()), { capture: true });
window_?.addEventListener("focus", use);

/** The phone and browser: network, visibility, clipboard. */
export const device = {
  isIOS: /iPhone|iPad|iPod/.test(agent),
  /** Opened from the home screen, where no browser shows an address bar. */
  isOnHomeScreen,
  /**
   * Opened inside another app, whose web view has no address bar. Android marks web views with "wv"; Apple's lack the "Safari"
   * that all browsers there name, as does the home screen.
   */
  isInOtherApp: !isOnHomeScreen && (/; wv\)/.test(agent) || /AppleWebKit(?!.*Safari\/)/.test(agent)),
  /** What people call the browser of this device. */
  browserName: /Mobile|Android/.test(agent) ? "手机浏览器" : "浏览器",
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
  /** In the foreground, with somebody before it: a computer stays on when they leave. */
  isWatched: (): boolean => device.isInSight() && (!device.hasMouse || Date.now() - usedAt < LEFT_AFTER),
  /** As `onInSight`, and when somebody is back at the computer. */
  onWatched(listener: () => void): () => void {
    const leave = device.onInSight(() => device.isWatched() && listener());
    returned.add(listener);
    return () => {
      leave();
      returned.delete(listener);
    };
  },
  /** Being closed or reloaded: requests need `keepalive`. */
  isClosing: (): boolean => isClosing,
  onClosing(listener: () => void): () => void {
    window_?.addEventListener("pagehide", listener);
    return () => window_?.removeEventListener("pagehide", listener);
  },
  /** Opens an address in another app: phone, messages, a map. False where another app, which this one is in, opens no window. */
  openOutside(url: string): boolean {
    if (!/^(tel:|sms:|https?:\/\/)/i.test(url)) return true;
    const isPage = /^http/i.test(url);
    if (!isPage || !device.isInOtherApp) {
      window_?.open(url, isPage ? "_blank" : "_self", "noopener");
      return true;
    }
    const opened = window.open(url, "_blank"); // "noopener" would hide whether there is one
    if (opened) opened.opener = null;
    return !!opened;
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
