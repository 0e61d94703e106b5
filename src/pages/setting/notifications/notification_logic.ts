import { ofRole } from "@/controller/of_role";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { permissions } from "@/platform/permissions/permissions";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { type Notification, notifications } from "./notifications";

const isAllowed = async () => (await permissions.status("notifications")) === "granted";

/** What the user wants to be told of. A switch moves once the server, or the phone, has agreed. */
export class NotificationLogic implements Logic {
  page!: Layer;
  readonly kind = ofRole(notifications);

  /** By the server's names, 1 for on. */
  readonly switches = new Loaded(async () => {
    const { rows, systemKey, load } = this.kind;
    const reply = await granted(load());
    if (!reply) throw new TypeError("The reply holds no switches"); // taken as off, they would be saved so with the next one
    const saved: Record<string, unknown> = { ...reply };
    const values = Object.fromEntries(rows.map(({ key }) => [key, saved[key] === 1 ? 1 : 0]));
    return systemKey ? { ...values, [systemKey]: Number(await isAllowed()) } : values;
  });

  readonly turn = new Task(async (ask, { key, content }: Notification) => {
    const { systemKey, isCareful, save } = this.kind;
    const before = this.switches.value;
    if (!before) return;
    const isOn = before[key] === 1;
    if (key === systemKey) {
      if (isOn) return VelmoraToast.show(permissions.wayToSettings("notifications")); // only there it can be taken back
      if ((await ask(permissions.request("notifications"))) !== "granted")
        return VelmoraDialog.showPermissionNotification();
    } else if (isOn && isCareful && !(await ask(VelmoraDialog.showNormalAlert({ content })))) return;

    const change = { [key]: isOn ? 0 : 1 };
    const all = { ...before, ...change };
    await ask(VelmoraLoading.during(granted(save(change, all))));
    this.switches.set(all);
  });

  onInit() {
    if (this.kind.systemKey) this.page.whileOpen(permissions.onChanged(this.switches.load));
  }
}
