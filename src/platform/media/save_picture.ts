import { device } from "../device/device";
import { saveFile, shareFile } from "../wechat/share_file";

/** Puts a picture into the phone's album; an iPhone does that from its share sheet alone. False when the user calls it off. */
export async function savePicture(file: File): Promise<boolean> {
  const result = device.isIOS ? await shareFile(file) : "refused";
  if (result === "refused") saveFile(file);
  return result !== "cancelled";
}
