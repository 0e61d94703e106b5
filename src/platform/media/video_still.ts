import { pause } from "@/core/pause";

/** In milliseconds: how long a busy phone may take to play the first second. */
const [LONGEST, STEP] = [5000, 100];

/** A video's picture at one second. Fails where this phone can't play it. */
export async function takeStill(file: File): Promise<File> {
  const video = document.createElement("video");
  video.muted = true; // else no phone plays it by itself
  video.playsInline = true;
  video.src = URL.createObjectURL(file);
  try {
    await video.play();
    // Not every browser has the picture ready as soon as it has gone there: it plays that far.
    for (let left = LONGEST; left > 0 && video.currentTime < 1 && !video.ended; left -= STEP) await pause(STEP);
    const canvas = new OffscreenCanvas(video.videoWidth, video.videoHeight);
    canvas.getContext("2d")!.drawImage(video, 0, 0);
    return new File([await canvas.convertToBlob({ type: "image/jpeg" })], "still.jpg", { type: "image/jpeg" });
  } finally {
    URL.revokeObjectURL(video.src);
    video.removeAttribute("src");
    video.load(); // lets go of the decoder, of which a phone has few
  }
}
