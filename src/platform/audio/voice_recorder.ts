/*
 * Records from the microphone and hands the sound over as WAV. A start stores the promise of a
 * take before the microphone is open, so that stopping or discarding can wait for it and end it.
 * While a take runs, a timer passes its length and volume to the observable fields.
 */
import { makeAutoObservable } from "mobx";
import { permissions } from "../permissions/permissions";
import { voicePlayer } from "./voice_player";
import { toWav, type Voice } from "./wav";

/** In milliseconds: how often `seconds` and `level` change. */
const BEAT = 100;

/** "asked": the user has just allowed the microphone. That question has ended their press, so nothing is recorded yet. */
export type Start = "recording" | "asked" | "refused";

interface Take {
  end(): Promise<Blob>;
}

/** Records one voice message at a time. */
class VoiceRecorder {
  seconds = 0;
  /** The volume, from 0 to 1. */
  level = 0;
  private take: Promise<Take | "asked" | "refused"> | null = null;

  constructor() {
    makeAutoObservable<this, "take">(this, { take: false }, { autoBind: true });
  }

  async start(): Promise<Start> {
    // Needs no waiting: the old take is detached and the fields are reset before its first
    // `await`, so the new take isn't cleared by it.
    void this.discard();
    voicePlayer.stop();
    const take = openMicrophone((seconds, level) => {
      // A take that has been replaced or ended may not write to the fields any more.
      if (this.take === take) Object.assign(this, { seconds, level });
    });
    this.take = take;
    const result = await take;
    return typeof result === "string" ? result : "recording";
  }

  /** The recording; null when there is none. */
  async stop(): Promise<Voice | null> {
    const sound = await this.end();
    return sound && toWav(sound);
  }

  async discard(): Promise<void> {
    await this.end();
  }

  /** Also while it is still starting. */
  private async end(): Promise<Blob | null> {
    const { take } = this;
    // Detached before the wait, so a second call finds null and no take is ended twice.
    Object.assign(this, { take: null, seconds: 0, level: 0 });
    const result = await take;
    return result && typeof result !== "string" ? result.end() : null;
  }
}

export const voiceRecorder = new VoiceRecorder();

/** Some browsers don't remember it. */
let isAllowed = false;

async function openMicrophone(follow: (seconds: number, level: number) => void): Promise<Take | "asked" | "refused"> {
  if (!isAllowed && (await permissions.status("microphone")) !== "granted") {
    isAllowed = (await permissions.request("microphone")) === "granted";
    return isAllowed ? "asked" : "refused";
  }
  let microphone: MediaStream | null = null;
  try {
    microphone = await navigator.mediaDevices.getUserMedia({ audio: true });
    // `record` throws synchronously if it fails, so the `catch` below still turns the microphone
    // off.
    return record(microphone, follow);
  } catch {
    turnOff(microphone);
    // The next start looks at the permission again, which may have been withdrawn.
    isAllowed = false;
    return "refused";
  }
}

function turnOff(microphone: MediaStream | null) {
  for (const track of microphone?.getTracks() ?? []) track.stop();
}

function record(microphone: MediaStream, follow: (seconds: number, level: number) => void): Take {
  const recorder = new MediaRecorder(microphone);
  // The handlers are in place before the recorder starts; the promise resolves at its stop, after
  // the last piece of data has come.
  const written = new Promise<Blob>((resolve) => {
    const pieces: Blob[] = [];
    recorder.ondataavailable = ({ data }) => pieces.push(data);
    recorder.onstop = () => resolve(new Blob(pieces));
  });
  recorder.start();

  const context = new AudioContext();
  const meter = context.createAnalyser();
  context.createMediaStreamSource(microphone).connect(meter);
  const waves = new Float32Array(meter.fftSize);
  const since = performance.now();
  const beat = setInterval(() => {
    meter.getFloatTimeDomainData(waves);
    // The level is the highest sample of the latest window, cut off at 1.
    follow((performance.now() - since) / 1000, Math.min(1, Math.max(...waves)));
  }, BEAT);

  return {
    end() {
      clearInterval(beat);
      void context.close();
      // A recorder becomes inactive by itself when its tracks end; the same promise then brings
      // the sound.
      if (recorder.state !== "inactive") recorder.stop();
      turnOff(microphone);
      return written;
    },
  };
}
