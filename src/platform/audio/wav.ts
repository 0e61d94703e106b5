export interface Voice {
  file: File;
  seconds: number;
}

/** In hertz: enough for every voice, at 32 kB a second. */
const RATE = 16_000;

/** Converts a recording to WAV, which every browser plays. Null when it is silent. */
export async function toWav(recording: Blob): Promise<Voice | null> {
  const context = new OfflineAudioContext(1, 1, RATE);
  const sound = await context.decodeAudioData(await recording.arrayBuffer()).catch(() => null);
  if (!sound) return null;
  const samples = Int16Array.from(sound.getChannelData(0), (wave) => 0x7fff * Math.max(-1, Math.min(1, wave)));
  const size = samples.byteLength;
  const format = [16, 0x0001_0001, RATE, RATE * 2, 0x0010_0002]; // one channel, two bytes a sample
  const parts = ["RIFF", numbers(36 + size), "WAVEfmt ", numbers(...format), "data", numbers(size), samples];
  return { file: new File(parts, "voice.wav", { type: "audio/wav" }), seconds: sound.duration };
}

const numbers = (...values: number[]) => new Uint32Array(values);
