import type { Transfer } from "@/platform/media/transfer";
import { camerasAndAlbumsDialog } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** Lets the user take or pick a picture, and uploads it. Resolves to its address, or "". */
export async function choosePicture(upload: (file: File, transfer: Transfer) => Promise<string>): Promise<string> {
  const file = await camerasAndAlbumsDialog();
  return file ? VelmoraLoading.sending((transfer) => upload(file, transfer)) : "";
}
