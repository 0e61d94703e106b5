/*
 * Draws a text as an SVG QR code on a white ground.
 */
import encodeQR from "qr";

export const drawQrCode = (text: string): string =>
  encodeQR(text, "svg", { ecc: "low", border: 4 }).replace(
    /<svg .*?>/,
    (start) => `${start.replace("<svg", '<svg width="410" height="410"')}<path fill="#fff" d="M0 0h99v99H0z"/>`,
  );
