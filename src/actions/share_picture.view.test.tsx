/*
 * Sends a drawn card through a chat app's treatment and reads its code back with the app's own
 * reader.
 */
import { expect, test } from "vitest";
import { readPhoto } from "@/pages/scan_qr_code/code_reader";
import { drawSharePicture } from "./share_picture";

test("whoever gets a shared card finds the app by its code, also in a picture that a chat app has made small", async () => {
  const address = "https://jobs.a-town-with-a-name.example.com";
  const card = { title: "数控机床操作工兼夜班班组长", accent: "8-12K·13薪", facts: ["本科"], owner: "弘远科技" };
  const picture = await createImageBitmap(await drawSharePicture(card, address));
  // The card is 900 by 720 pixels, so half of it is 450 by 360, and a square of the code shrinks
  // from 7 pixels to 3.5.
  const small = new OffscreenCanvas(picture.width / 2, picture.height / 2);
  small.getContext("2d")!.drawImage(picture, 0, 0, small.width, small.height);
  // The second JPEG compression, far stronger than the 0.9 of the drawing, blurs the edges of
  // those squares further.
  const sent = await small.convertToBlob({ type: "image/jpeg", quality: 0.4 });
  expect(await readPhoto(new File([sent], "card.jpeg"))).toBe(address);
});
