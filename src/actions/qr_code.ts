import encodeQR from "qr";

/** Draws the QR code of a text; `square` is how many pixels each of its squares has. */
export function drawQrCode(text: string, square: number): OffscreenCanvas {
  const rows = encodeQR(text, "raw", { ecc: "medium", border: 2 });
  const canvas = new OffscreenCanvas(rows.length * square, rows.length * square);
  const context = canvas.getContext("2d")!;
  rows.forEach((row, y) => {
    row.forEach((isDark, x) => {
      context.fillStyle = isDark ? "black" : "white";
      context.fillRect(x * square, y * square, square, square);
    });
  });
  return canvas;
}
