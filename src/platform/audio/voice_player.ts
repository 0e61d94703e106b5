import { makeAutoObservable } from "mobx";

export type Ending = "ended" | "stopped" | "failed";

/** Plays one voice message at a time. */
class VoicePlayer {
  /** The address of what is playing. */
  url: string | null = null;
  /** Reused for all: on an iPhone each new element would need a tap of its own. */
  private sound: HTMLAudioElement | null = null;
  private end: (how: Ending) => void = () => {};

  constructor() {
    makeAutoObservable<this, "sound" | "end">(this, { sound: false, end: false }, { autoBind: true });
  }

  /** Call it in the click handler, before any `await`: browsers allow sound only there. */
  play(url: string): Promise<Ending> {
    this.stop();
    this.url = url;
    this.sound ??= new Audio();
    const { sound } = this;
    return new Promise((resolve) => {
      const end = (how: Ending) => {
        if (this.end !== end) return;
        this.end = () => {};
        this.url = null;
        resolve(how);
      };
      this.end = end;
      sound.onended = () => end("ended");
      sound.onerror = () => end("failed");
      sound.src = url;
      sound.play().catch(() => end("failed"));
    });
  }

  stop() {
    this.sound?.pause();
    this.end("stopped");
  }
}

export const voicePlayer = new VoicePlayer();
