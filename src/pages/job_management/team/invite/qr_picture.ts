import encodeQR from "qr";

/** In pixels, of the smallest square of a code. */
const SQUARE = 12;

/** The QR code of a text as a picture that can be shown, sent on and printed. */
export async function qrPicture(text: string, name: string): Promise<File> {
  const rows = encodeQR(text, "raw", { ecc: "medium", border: 2 });
  const canvas = new OffscreenCanvas(rows.length * SQUARE, rows.length * SQUARE);
  const context = canvas.getContext("2d")!;
  rows.forEach((row, y) => {
    row.forEach((isDark, x) => {
      context.fillStyle = isDark ? "black" : "white";
      context.fillRect(x * SQUARE, y * SQUARE, SQUARE, SQUARE);
    });
  });
  return new File([await canvas.convertToBlob()], name, { type: "image/png" });
}
