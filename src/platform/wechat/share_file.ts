import { device } from "../device/device";

/** "unknown": inside another app, which may have taken no notice of the download. */
export type Saved = "saved" | "unknown";

/** Offers a file to the phone's share sheet; "refused" where there is none or it does not take files. */
async function shareFile(file: File): Promise<"shared" | "cancelled" | "refused"> {
  const what = { files: [file] };
  if (!window.navigator.canShare?.(what)) return "refused";
  try {
    await window.navigator.share(what);
    return "shared";
  } catch (error) {
    return (error as Error).name === "AbortError" ? "cancelled" : "refused";
  }
}

/** What no share sheet takes is saved. */
export async function shareOrSave(file: File): Promise<"shared" | "cancelled" | Saved> {
  const result = await shareFile(file);
  if (result !== "refused") return result;
  return saveFile(file);
}

export function saveFile(file: File): Saved {
  const link = document.createElement("a");
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000); // the browser reads it at its leisure
  return device.isInOtherApp ? "unknown" : "saved";
}
