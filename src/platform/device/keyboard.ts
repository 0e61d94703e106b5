import { makeAutoObservable } from "mobx";
import { device } from "./device";

/** In pixels; a smaller change is the browser's address bar. */
const LEAST = 120;

/** The longest that a keyboard takes to go, in milliseconds. */
const LEAVING = 1_000;

const FIELDS = "input, textarea, [contenteditable]";

/** The on-screen keyboard, which a computer lacks unless its screen can be touched: how high it is, and CSS variables for what it covers. */
class Keyboard {
  /** In pixels; 0 while it is closed. */
  height = 0;
  /** Its height when it was last open. */
  usual = 0;
  /** The screen without it. */
  private readonly screen = { width: 0, height: 0 };
  private leaving: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable<this, "screen" | "leaving">(this, { screen: false, leaving: false }, { autoBind: true });
  }

  follow() {
    requestAnimationFrame(this.measure); // by then the page has its layout anyway
    for (const type of ["resize", "scroll"]) visualViewport!.addEventListener(type, this.measure);
    addEventListener("focusout", () => {
      clearTimeout(this.leaving);
      this.leaving = setTimeout(this.hasLeft, LEAVING);
    });
  }

  /** What is still missing without a field to write in was no keyboard: the window has become lower, as in a split screen. */
  private hasLeft() {
    if (this.height === 0 || document.activeElement?.matches(FIELDS)) return;
    Object.assign(this, { height: 0, usual: 0 });
    this.measure();
  }

  private measure() {
    const { screen, height: before } = this;
    const { width, height, scale, offsetTop } = visualViewport!;
    const seen = { width: Math.round(width * scale), height: Math.round(height * scale) };
    const taken = screen.height - seen.height;
    const isPossible = !device.hasMouse || navigator.maxTouchPoints > 0;
    const mayBeUp = isPossible && (this.height > 0 || document.activeElement?.matches(FIELDS));
    this.height = mayBeUp && seen.width === screen.width && taken > LEAST ? taken : 0;
    if (this.height > 0) this.usual = this.height;
    else Object.assign(screen, seen);

    // Most browsers shrink the page. An iPhone keeps its size, and pushes it up.
    const { clientHeight, style } = document.documentElement;
    const isCovered = this.height > 0 && clientHeight - seen.height > LEAST;
    const lengths = { "--covered": isCovered ? clientHeight - seen.height : 0, "--pushed": isCovered ? offsetTop : 0 };
    for (const [name, length] of Object.entries(lengths)) {
      const value = `${length}px`;
      if (value !== (style.getPropertyValue(name) || "0px")) style.setProperty(name, value); // a change restyles the whole page
    }
    // An iPhone scrolls to the field too early, before the page has changed.
    if (this.height > before) document.activeElement?.scrollIntoView({ block: "nearest" });
  }
}

export const keyboard = new Keyboard();
