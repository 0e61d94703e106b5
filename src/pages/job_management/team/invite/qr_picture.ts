import { drawQrCode } from "@/actions/qr_code";

/** The QR code of a text as a picture that can be shown, sent on and printed. */
export async function qrPicture(text: string, name: string): Promise<File> {
  return new File([await drawQrCode(text, 12).convertToBlob()], name, { type: "image/png" });
}
