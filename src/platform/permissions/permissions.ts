import { device } from "../device/device";
import { phoneNotices } from "../notices/phone_notices";
import { standIns } from "../stand_in/stand_ins";

export type Permission = "camera" | "photos" | "location" | "microphone" | "notifications" | "calendar";
/** "refused" may be asked again; "refused for good" only changes in the phone's settings. */
export type Answer = "granted" | "undecided" | "refused" | "refused for good";

const BROWSER_NAMES: Partial<Record<Permission, string>> = {
  camera: "camera",
  location: "geolocation",
  microphone: "microphone",
  notifications: "notifications",
};

/** In an iPhone's settings, where an app on the home screen is one of Safari's websites. */
const ON_IPHONE: Partial<Record<Permission, string>> = {
  location: "隐私与安全性 › 定位服务 › Safari网站",
  notifications: "通知 › 汐岚职选",
};

const NOTICES = { granted: "granted", default: "undecided", denied: "refused for good" } as const;

/** These follow the user's answers by themselves: a question to the browser would use up the tap that opens a camera. */
const standing = new Map<Permission, PermissionStatus>();

/** What the user lets the app do, as far as a browser can tell. */
export const permissions = {
  /** The standing answer; nobody is asked. */
  async status(permission: Permission): Promise<Answer> {
    if (permission === "photos") return "granted"; // the user hands over each picture in the browser's own chooser
    if (permission === "calendar") return "refused for good"; // browsers have none to give
    if (permission === "location" && (await standIns.place())) return "granted";
    if (permission === "notifications")
      return phoneNotices.isPossible ? NOTICES[Notification.permission] : "refused for good";
    try {
      const name = BROWSER_NAMES[permission] as PermissionName;
      const answer = standing.get(permission) ?? (await navigator.permissions.query({ name }));
      standing.set(permission, answer);
      return answer.state === "granted" ? "granted" : answer.state === "denied" ? "refused for good" : "undecided";
    } catch {
      return "undecided"; // not every browser knows every name
    }
  },

  /** Asks the user, unless the answer stands already. */
  async request(permission: Permission): Promise<Answer> {
    const before = await permissions.status(permission);
    if (before !== "undecided") return before;
    if (await ask(permission)) return "granted";
    const after = await permissions.status(permission);
    return after === "undecided" ? "refused" : after;
  },

  /** Calls when the user may have changed an answer outside the app; returns what ends that. */
  onChanged(listener: () => void): () => void {
    const end = new AbortController();
    const isBack = () => document.visibilityState === "visible" && listener();
    document.addEventListener("visibilitychange", isBack, end);
    // The browser's settings open without hiding the page.
    for (const name of Object.values(BROWSER_NAMES)) {
      const query = navigator.permissions?.query({ name: name as PermissionName });
      query?.then((status) => status.addEventListener("change", listener, end)).catch(() => {});
    }
    return () => end.abort();
  },

  /**
   * Where the user can change an answer, to be told: no browser lets a page open its settings. Null inside another app, where the
   * way leads through a browser: `showInBrowser`.
   */
  wayToSettings(permission: Permission): string | null {
    if (device.isInOtherApp) return null;
    if (!device.isOnHomeScreen) return "请点击浏览器地址栏左侧的图标，\n在网站设置中更改权限";
    const way = device.isIOS ? (ON_IPHONE[permission] ?? "Safari浏览器") : "应用 › 汐岚职选 › 权限";
    return `请打开手机的“设置”：\n${way}`;
  },
};

async function ask(permission: Permission): Promise<boolean> {
  try {
    if (permission === "notifications") return (await Notification.requestPermission()) === "granted";
    if (permission === "location") return await askForLocation();
    const stream = await navigator.mediaDevices.getUserMedia(
      permission === "camera" ? { video: true } : { audio: true },
    );
    for (const track of stream.getTracks()) track.stop();
    return true;
  } catch {
    return false;
  }
}

/** Only the permission counts here: a place that cannot be found in time is no refusal. */
const askForLocation = () =>
  new Promise<boolean>((resolve) =>
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      ({ code, PERMISSION_DENIED }) => resolve(code !== PERMISSION_DENIED),
      { timeout: 0, maximumAge: Number.POSITIVE_INFINITY },
    ),
  );
