/*
 * Loads the notification switches and turns them one at a time. The values come from the server,
 * except that the phone's own switch shows the permission. Turning one runs through its checks,
 * then the save, and only then changes what is shown, so a refusal leaves the switches as they
 * were.
 */
import { ofRole } from "@/controller/of_role";
import { takeNews } from "@/controller/phone_news";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { permissions } from "@/platform/permissions/permissions";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { type Notification, notifications, OF_PHONE } from "./notifications";

const isAllowed = async () => (await permissions.status("notifications")) === "granted";

/** What the user wants to be told of. A switch moves once the server, or the phone, has agreed. */
export class NotificationLogic implements Logic {
  page!: Layer;
  readonly kind = ofRole(notifications);

  /** By the server's names, 1 for on. */
  readonly switches = new Loaded(async (): Promise<Record<string, number>> => {
    const { rows, load } = this.kind;
    const reply = await granted(load());
    if (!reply) throw new TypeError("The reply holds no switches"); // taken as off, they would be saved so with the next one
    const saved: Record<string, unknown> = { ...reply };
    // Keeps just the keys that have a row and takes anything but the number 1 as off: a chatNotify
    // of 1 stays 1, while null or a missing key becomes 0.
    const values = Object.fromEntries(rows.map(({ key }) => [key, saved[key] === 1 ? 1 : 0]));
    // Written last, so the permission replaces whatever the server has stored under this key.
    return { ...values, [OF_PHONE]: Number(await isAllowed()) };
  });

  /** Why this browser shows no notices at all. */
  get obstacle(): string | null {
    if (phoneNotices.isPossible) return null;
    return phoneNotices.needsHomeScreen ? phoneNotices.wayToHomeScreen : "当前浏览器不支持消息通知";
  }

  readonly turn = new Task(async (ask, { key, content }: Notification) => {
    const { isCareful, save } = this.kind;
    const before = this.switches.value;
    // Without loaded values there is no complete set to save, so the tap does nothing.
    if (!before) return;
    const isOn = before[key] === 1;
    if (key === OF_PHONE) {
      if (this.obstacle) return VelmoraDialog.sayRefused("notifications", this.obstacle);
      // A web page can't take back a permission once granted, so switching off is left to the
      // settings.
      if (isOn) return VelmoraDialog.sayWayToSettings("notifications");
      // Anything but a grant ends here with an explanation, before the save and with the switch
      // unmoved.
      if ((await ask(permissions.request("notifications"))) !== "granted")
        return VelmoraDialog.showPermissionNotification();
      void takeNews();
    } else if (isOn && isCareful && !(await ask(VelmoraDialog.showNormalAlert({ content })))) return;

    const change = { [key]: isOn ? 0 : 1 };
    // With chatNotify 1 and recommendTalent 0, a tap on chatNotify makes change hold chatNotify 0
    // alone, and all hold both as 0. Each role's save uses the one that its request needs.
    const all = { ...before, ...change };
    // Null means there is nothing to send, and the new values are shown straight away.
    const saving = save(change, all);
    if (saving) await ask(VelmoraLoading.during(granted(saving)));
    this.switches.set(all);
  });

  onInit() {
    // The permission can also change outside this page, so each change loads the switches again.
    this.page.whileOpen(permissions.onChanged(this.switches.load));
  }
}
