import { drawnPicture } from "../market/pictures.ts";
import { drawDeclaration } from "./declaration.ts";
import { drawQrCode } from "./qr_code.ts";
import { videoStill } from "./videos.ts";

/** The platform's recommended avatars, by number. */
const PLATFORM_AVATARS = ["f7", "m3", "f4", "m1"];

/** The form by which a company declares a change. */
const DECLARATION = "resource/document/gsjcbgsqh.png";
/** The code that leads to the customer service. */
export const SERVICE_CODE = "resource/service_qr.svg";

/** What the operator can replace by a file of their own, and the name that it has in the folder of uploads. */
export const REPLACEABLE: ReadonlyMap<string, string> = new Map([
  [DECLARATION, "gsjcbgsqh.png"],
  [SERVICE_CODE, "service_qr.png"],
]);

/** The picture of the operator's own, or of the sample data, that is drawn for a storage key; of a video its first frame. */
export function operatorPicture(key: string): string | null {
  if (key === SERVICE_CODE) return drawQrCode("汐岚职选企业客服");
  if (key === DECLARATION) return drawDeclaration();
  const [, number] = /^resource\/wechat\/baseimages\/avatar([1-4])\.png$/.exec(key) ?? [];
  return drawnPicture(number ? `drawn/avatar/${PLATFORM_AVATARS[Number(number) - 1]}.svg` : key) ?? videoStill(key);
}

/** Stands for the frame of any other video. Players and albums lay a sign of their own over it. */
export const VIDEO_POSTER =
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 400" width="600" height="400">` +
  `<rect width="600" height="400" fill="#2e3440"/><circle cx="450" cy="110" r="34" fill="#566078"/>` +
  `<path d="M0 320l150-110 120 70 150-130 180 140v110H0z" fill="#3b4354"/></svg>`;
