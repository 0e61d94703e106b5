import type { Transfer } from "@/platform/media/transfer";
import { camerasAndAlbumsDialog } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** The address of a picture that the user takes or picks, already stored by `upload`; empty when there is none after all. */
export async function choosePicture(upload: (file: File, transfer: Transfer) => Promise<string>): Promise<string> {
  const file = await camerasAndAlbumsDialog();
  return file ? VelmoraLoading.sending((transfer) => upload(file, transfer)) : "";
}
