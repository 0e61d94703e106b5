import { version } from "../../../package.json";

const window_ = typeof window === "undefined" ? undefined : window;

let isClosing = false;
window_?.addEventListener("pagehide", () => (isClosing = true));
window_?.addEventListener("pageshow", () => (isClosing = false));

/** What the app asks about the phone it runs on. */
export const device = {
  isIOS: /iPhone|iPad|iPod/.test(window_?.navigator.userAgent ?? ""),
  /** The app's version name. */
  version,
  /** The address of the script that the app starts with, which tells one build from another; null while it is being developed. */
  startScript: (): string | null => window_?.document.getElementById("start")?.getAttribute("href") ?? null,
  hasConnection: (): boolean => window_?.navigator.onLine ?? true,
  /** Calls when a lost connection is back; returns what ends that. */
  onConnected(listener: () => void): () => void {
    window_?.addEventListener("online", listener);
    return () => window_?.removeEventListener("online", listener);
  },
  /** The user has the app before them, not another one. */
  isInSight: (): boolean => !window_?.document.hidden,
  /** Calls when the app is back in sight; returns what ends that. */
  onInSight(listener: () => void): () => void {
    const look = () => device.isInSight() && listener();
    window_?.document.addEventListener("visibilitychange", look);
    return () => window_?.document.removeEventListener("visibilitychange", look);
  },
  /** The app is being closed or loaded anew: what it says now has to outlive it. */
  isClosing: (): boolean => isClosing,
  onClosing(listener: () => void): () => void {
    window_?.addEventListener("pagehide", listener);
    return () => window_?.removeEventListener("pagehide", listener);
  },
  /** Leaves the app for an address that another one opens: a phone number, a text message, a map. */
  openOutside(url: string) {
    if (!/^(tel:|sms:|https?:\/\/)/i.test(url)) return;
    window_?.open(url, /^http/i.test(url) ? "_blank" : "_self", "noopener");
  },
  /** Puts a text on the clipboard; false where the browser keeps it from that. */
  async copy(text: string): Promise<boolean> {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch {
      return false;
    }
  },
};
