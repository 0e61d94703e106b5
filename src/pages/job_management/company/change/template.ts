import { EnvConfig } from "@/globalconfig/environments/env_config";
import { loadPicture } from "@/platform/media/load_picture";

/** The form by which a company declares a change: the operator's, whichever that is by now. */
export const templateUrl = () => `${EnvConfig.current.ossHost}/resource/document/gsjcbgsqh.png`;

/** Albums take no drawings, as which it may have come. */
export async function fetchTemplate(): Promise<File> {
  const picture = await loadPicture(templateUrl());
  const canvas = new OffscreenCanvas(picture.naturalWidth, picture.naturalHeight);
  canvas.getContext("2d")!.drawImage(picture, 0, 0);
  return new File([await canvas.convertToBlob()], "gsjcbgsqh.png", { type: "image/png" });
}
