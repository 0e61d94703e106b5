import { makeAutoObservable } from "mobx";

/** In pixels. Less is a bar of the browser's that comes and goes. */
const LEAST = 120;

const FIELDS = "input, textarea, [contenteditable]";

/** The phone's own keyboard. */
class Keyboard {
  /** What it takes of the screen's height, in pixels. */
  height = 0;
  /** The same when it was last up. */
  usual = 0;
  /** The screen without it. */
  private readonly screen = { width: 0, height: 0 };

  constructor() {
    makeAutoObservable<this, "screen">(this, { screen: false }, { autoBind: true });
  }

  follow() {
    requestAnimationFrame(this.measure); // by then the page has its layout anyway
    for (const type of ["resize", "scroll"]) visualViewport!.addEventListener(type, this.measure);
  }

  private measure() {
    const { screen, height: before } = this;
    const { width, height, scale, offsetTop } = visualViewport!;
    const seen = { width: Math.round(width * scale), height: Math.round(height * scale) };
    const taken = screen.height - seen.height;
    const mayBeUp = this.height > 0 || document.activeElement?.matches(FIELDS);
    this.height = mayBeUp && seen.width === screen.width && taken > LEAST ? taken : 0;
    if (this.height > 0) this.usual = this.height;
    else Object.assign(screen, seen);

    // Most browsers make the page lower. An iPhone leaves it as it is and pushes it up, out of sight.
    const { clientHeight, style } = document.documentElement;
    const isCovered = this.height > 0 && clientHeight - seen.height > LEAST;
    const lengths = { "--covered": isCovered ? clientHeight - seen.height : 0, "--pushed": isCovered ? offsetTop : 0 };
    for (const [name, length] of Object.entries(lengths)) {
      const value = `${length}px`;
      if (value !== (style.getPropertyValue(name) || "0px")) style.setProperty(name, value); // all styles are computed anew
    }
    // An iPhone has looked for the field before the screen became lower.
    if (this.height > before) document.activeElement?.scrollIntoView({ block: "nearest" });
  }
}

export const keyboard = new Keyboard();
