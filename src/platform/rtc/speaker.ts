/** Plays the other side's voice. An iPhone ignores `volume`, hence the Web Audio gain node. */
export class Speaker {
  private readonly sound = new Audio();
  private volume = 1;
  private mixer: AudioContext | null = null;
  private gain: GainNode | null = null;

  constructor() {
    this.sound.autoplay = true;
  }

  play(stream: MediaStream | null) {
    this.sound.srcObject = stream;
    this.turn(this.volume);
  }

  /** From 0 to 1. */
  turn(volume: number) {
    this.volume = volume;
    this.sound.volume = volume;
    const stream = this.sound.srcObject as MediaStream | null;
    if (!this.mixer && stream && this.sound.volume !== volume) {
      this.mixer = new AudioContext();
      this.gain = this.mixer.createGain();
      this.mixer.createMediaStreamSource(stream).connect(this.gain).connect(this.mixer.destination);
      this.sound.muted = true;
    }
    if (this.gain) this.gain.gain.value = volume;
  }

  off() {
    this.sound.srcObject = null;
    void this.mixer?.close();
  }
}
