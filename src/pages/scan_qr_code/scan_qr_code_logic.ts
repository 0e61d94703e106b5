import { makeAutoObservable } from "mobx";
import { asset } from "@/assets";
import type { Layer, Logic } from "@/core/layer";
import { pause } from "@/core/pause";
import { Task } from "@/core/task";
import { pickPhoto } from "@/platform/media/media";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { readCode, readPhoto } from "./code_reader";

/** The scanner's short sound. One that cannot be played, or does not end, changes nothing. */
async function ring() {
  try {
    const sound = new Audio(asset("assets/sound/scan.mp3"));
    await sound.play();
    await new Promise((resolve) => {
      sound.onended = resolve;
    });
  } catch {}
}

/** Reads one code, from the camera or a photo, and closes with its text. */
export class ScanQrCodeLogic implements Logic {
  page!: Layer;
  camera: "starting" | "running" | "missing" = "starting";
  private hasFound = false;

  readonly choosePhoto = new Task(async (ask) => {
    const photo = await ask(pickPhoto({ from: "album" }));
    if (!photo) return;
    const text = await ask(readPhoto(photo).catch(() => null));
    if (text === null) VelmoraToast.show("未识别到二维码，请换一张图片");
    else await this.found(text);
  });

  constructor() {
    makeAutoObservable(this, { page: false, watch: false }, { autoBind: true });
  }

  /** Shows the back camera and looks for codes until one is found; returns what ends it. */
  watch(video: HTMLVideoElement): () => void {
    let stream: MediaStream | null = null;
    let isOver = false;
    const end = () => {
      isOver = true;
      for (const track of stream?.getTracks() ?? []) track.stop();
    };
    const look = async () => {
      stream = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: "environment", width: { ideal: 1280 }, height: { ideal: 1280 } },
      });
      if (isOver) return end();
      video.srcObject = stream;
      await video.play();
      this.camera = "running";
      while (!isOver && !this.hasFound) {
        const text = await readCode(video);
        if (text !== null && !isOver) void this.found(text);
        else await pause(80);
      }
      video.pause();
    };
    look().catch(() => {
      if (!isOver) this.camera = "missing";
    });
    return end;
  }

  private async found(text: string) {
    if (this.hasFound) return;
    this.hasFound = true;
    await Promise.race([ring(), pause(1000)]);
    this.page.close(text || null);
  }
}
