import type { PhoneNotice } from "@/shared/phone_notice";
import { device } from "../device/device";

const window_ = typeof window === "undefined" ? undefined : window;
const workers = window_?.navigator.serviceWorker;

/** The app's own notices on this phone. */
const shown = async () => (await (await workers?.getRegistration())?.getNotifications()) ?? [];

/** What the phone shows of news while the app is out of sight, or closed. The service worker draws it. */
export const phoneNotices = {
  /** Whether this browser has them. An iPhone has them only for an app on its home screen. */
  isPossible: !!workers && !!window_ && "PushManager" in window_ && "Notification" in window_,
  /** An iPhone's app gets there by hand. */
  needsHomeScreen: device.isIOS && !device.isOnHomeScreen,
  /** An iPhone's app on the home screen knows nothing of what was asked in the browser before. */
  isOnIphonesScreen: device.isIOS && device.isOnHomeScreen,
  wayToHomeScreen: "请在Safari中点“分享”按钮，选择“添加到主屏幕”，再从主屏幕打开汐岚职选",
  get isAllowed(): boolean {
    return phoneNotices.isPossible && Notification.permission === "granted";
  },

  /** Where the browser's push service takes them for this phone; null where that can't be reached. */
  async address(applicationServerKey: string): Promise<{ endpoint: string; p256dh: string; auth: string } | null> {
    const { pushManager } = await workers!.ready;
    const subscribe = () => pushManager.subscribe({ userVisibleOnly: true, applicationServerKey });
    const made = await subscribe()
      .catch(async () => {
        await (await pushManager.getSubscription())?.unsubscribe(); // made for another key
        return subscribe();
      })
      .catch(() => null);
    const { endpoint, keys } = made?.toJSON() ?? {};
    return endpoint && keys ? { endpoint, p256dh: keys.p256dh ?? "", auth: keys.auth ?? "" } : null;
  },

  /** Nothing more is pushed to this phone, also if the server can't be told. */
  async end() {
    await (await (await workers?.getRegistration())?.pushManager.getSubscription())?.unsubscribe();
  },

  /** Shows one from here. False where nothing can. */
  async show(notice: PhoneNotice): Promise<boolean> {
    const worker = phoneNotices.isAllowed && (await workers?.getRegistration())?.active;
    if (worker) worker.postMessage(notice);
    return !!worker;
  },

  about: async (): Promise<string[]> => (await shown()).map(({ tag }) => tag),

  /** Takes those away that are about something that the user knows by now. */
  async remove(isKnown: (about: string) => boolean) {
    for (const notice of await shown()) if (isKnown(notice.tag)) notice.close();
  },

  /** The number on the app's icon. */
  setUnread(count: number) {
    const icon = window_?.navigator as Partial<Navigator> | undefined;
    void (count > 0 ? icon?.setAppBadge?.(count) : icon?.clearAppBadge?.())?.catch(() => {});
  },

  /** Calls when the user has tapped one while a window was open. */
  onTapped: (open: (about: string) => void) =>
    workers?.addEventListener("message", ({ data }) => typeof data?.opens === "string" && open(data.opens)),
};
