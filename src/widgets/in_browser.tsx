import { navigator } from "@/core/navigator";
import { device } from "@/platform/device/device";
import type { Saved } from "@/platform/wechat/share_file";
import type { InBrowserProps } from "./sheets/in_browser_sheet";
import { VelmoraToast } from "./velmora_toast";

/** Says what can't be done inside another app, and has it done in the phone's browser. */
export function showInBrowser(what: InBrowserProps) {
  void navigator.openSheet(
    import("./sheets/in_browser_sheet").then(({ InBrowserSheet }) => <InBrowserSheet {...what} />),
  );
}

/** Opens a web address in another app or window. */
export function openOutside(address: string) {
  if (!device.openOutside(address)) showInBrowser({ title: "这里无法打开其他应用", address });
}

/** Tells what has become of a picture. Whoever has shared it, or changed their mind, knows. */
export function tellSaved(ending: "shared" | "cancelled" | Saved, words: string) {
  if (ending === "saved") VelmoraToast.show(words);
  if (ending === "unknown") showInBrowser({ title: "图片可能没有保存" });
}
