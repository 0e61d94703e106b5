import { device } from "../device/device";
import { type Saved, saveFile, shareOrSave } from "../wechat/share_file";

/**
 * Puts a picture into the phone's album. An iPhone does that from its share sheet alone, which doesn't tell what has become of
 * it: "shared" may be saved, or sent to somebody.
 */
export async function savePicture(file: File): Promise<"shared" | "cancelled" | Saved> {
  return device.isIOS ? shareOrSave(file) : saveFile(file);
}
