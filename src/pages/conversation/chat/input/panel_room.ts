import { makeAutoObservable, when } from "mobx";
import { keyboard } from "@/platform/device/keyboard";

/** What stands below the input: one panel, or room for the phone's keyboard. */
export enum ChatKeyboardType {
  none,
  face,
  phrase,
  add,
}

/** In pixels of the screen: as a keyboard's, they don't grow with its width. */
const heights = {
  [ChatKeyboardType.none]: 0,
  [ChatKeyboardType.face]: 216,
  [ChatKeyboardType.phrase]: 237,
  [ChatKeyboardType.add]: 210,
};

/** The longest that a keyboard is on its way, in milliseconds; a computer has none to show. */
const ARRIVAL = 500;

const INSET = "env(safe-area-inset-bottom, 0px)";

/**
 * In a low window, as in a split screen, a panel leaves room for what stands above it: the title, the line and the last words. They give
 * way where it would show nothing itself.
 */
const MOST = "max(100 * var(--seen) - 240 * var(--spacing), 125 * var(--spacing))";

/** The place below the input. The panels and the phone's keyboard take it in turn, and nothing moves when they do. */
export class PanelRoom {
  open = ChatKeyboardType.none;
  /** The panel that stands there, or did. */
  shown = ChatKeyboardType.face;
  /** A panel keeps its place until the keyboard has come. */
  isTaken = false;
  /** Opens and closes by itself; the keyboard has a movement of its own. */
  slides = false;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  /** The button of an open panel closes it; that of another puts it in the same place. */
  toggle(type: ChatKeyboardType) {
    if (this.open === type) return this.close();
    Object.assign(this, { open: type, shown: type });
    this.take(true);
  }

  close() {
    this.open = ChatKeyboardType.none;
    this.take(false);
  }

  /** The keyboard has been called. */
  async giveWay() {
    this.open = ChatKeyboardType.none;
    if (!this.isTaken) return;
    await when(() => keyboard.height > 0, { timeout: ARRIVAL }).catch(() => {});
    if (this.open === ChatKeyboardType.none) this.take(false);
  }

  private take(isTaken: boolean) {
    this.isTaken = isTaken;
    this.slides = keyboard.height === 0;
  }

  /** Of a panel: as high as the keyboard, once that is known and higher, where the window has the room. */
  heightOf(type: ChatKeyboardType): string {
    return `min(max(${heights[type]}px + ${INSET}, ${keyboard.usual}px), ${MOST})`;
  }

  /** What the keyboard leaves of the place. */
  get height(): string {
    return `max(0px, ${this.isTaken ? this.heightOf(this.shown) : INSET} - ${keyboard.height}px)`;
  }
}
