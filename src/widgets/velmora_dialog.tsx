import { S } from "@/common/l10n";
import type { Layer } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { wasRefused } from "@/platform/location/location";
import { type Permission, permissions } from "@/platform/permissions/permissions";
import { Alert, type AlertOptions, Explanation } from "./dialogs/alert";
import { permissionExplanations } from "./dialogs/permission_explanations";
import { showInBrowser } from "./in_browser";
import { VelmoraToast } from "./velmora_toast";
import { AgreementLink } from "./web_link";

export { Explanation };
export const dialogColors = { blue: "#037AFF", grey: "var(--color-ink-faint)" };

export const VelmoraDialog = {
  /** True for the confirm button, false for the cancel button, null when closed in any other way. */
  showAlert(options: AlertOptions): Promise<boolean | null> {
    return navigator.openDialog<boolean>(<Alert {...options} />);
  },

  showNormalAlert(options: Pick<AlertOptions, "title" | "content" | "contentWidget">): Promise<boolean | null> {
    return VelmoraDialog.showAlert({ ...options, okText: "确定", cancelText: "取消" });
  },

  /** For a page's `onBack`: keeps the page, and asks before it closes without what was entered. */
  askToLeave(page: Layer): false {
    const question = { title: "确定退出", content: "有内容尚未保存, 确定退出吗?" };
    void VelmoraDialog.showNormalAlert(question).then((leaves) => leaves && page.close());
    return false;
  },

  readProtocolDialog(): Promise<boolean | null> {
    return VelmoraDialog.showAlert({ contentWidget: <Agreements />, cancelColor: dialogColors.grey });
  },

  /** The reason as typed, which may be empty; null when the user leaves without one. Its script is fetched with the tap. */
  showInputReasonAlert: async (): Promise<string | null> =>
    (await navigator.loadModule(import("./dialogs/input_reason")))?.showInputReasonAlert() ?? null,

  // These explain a refusal and return at once; the way to the settings is theirs.
  showPermissionAlbum: () => explain("photos"),
  showPermissionCamera: () => explain("camera"),
  showPermissionLocation: () => explain("location"),
  showPermissionNotification: () => explain("notifications"),
  showPermissionMicrophone: () => explain("microphone"),
  showPermissionCalendar: () => explain("calendar"),

  /** The same in a few words. */
  sayRefused(permission: Permission, words: string) {
    const way = permissions.wayToSettings(permission);
    const isOnlyLost = permission === "location" && !wasRefused();
    if (!way && !isOnlyLost) return leadToBrowser(permission);
    VelmoraToast.show(permission === "microphone" ? `${words}\n${way}` : words);
  },

  /** Only there a permission can be taken back. */
  sayWayToSettings(permission: Permission) {
    const way = permissions.wayToSettings(permission);
    if (way) VelmoraToast.show(way);
    else showInBrowser({ title: "这里无法更改权限" });
  },
};

const leadToBrowser = (permission: Permission) =>
  showInBrowser({ title: `这里无法使用${permissionExplanations[permission].name}` });

function explain(permission: Permission) {
  const way = permissions.wayToSettings(permission);
  if (!way) return leadToBrowser(permission);
  const { name, reason } = permissionExplanations[permission];
  const answer = VelmoraDialog.showAlert({
    title: `请在手机的"设置"中允许汐岚职选访问您的${name}`,
    contentWidget: <Explanation>{reason}</Explanation>,
    okText: "去设置",
    cancelText: "取消",
    cancelColor: dialogColors.grey,
  });
  const told = { title: "更改权限", content: way, okText: "知道了", isShowCancel: false };
  void answer.then((goes) => goes && VelmoraDialog.showAlert(told)); // it stays until it was read
}

const Agreements = () => (
  <p className="text-balance text-ink-faint">
    请阅读并同意<AgreementLink index={0}>{S.current.login_read2}</AgreementLink>
    {S.current.login_and}
    <AgreementLink index={1}>{S.current.login_read3}</AgreementLink>
  </p>
);
