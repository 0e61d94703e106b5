import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";

const SHORT = 2000;
const LONG = 3000;

class Toast {
  text = "";
  /** Of a notice, which comes in at the top. */
  title = "";
  isShown = false;
  /** What only a screen reader says. */
  said = "";
  private timer: ReturnType<typeof setTimeout> | undefined;
  private silence: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable<this, "timer" | "silence">(this, { timer: false, silence: false }, { autoBind: true });
  }

  /** A short message in the middle of the screen; nothing to say shows nothing. */
  show(message: string | null | undefined) {
    this.tell("", message ?? "", SHORT);
  }

  /** Why something has failed: in the server's words, or in ours where it has none. */
  failed(reason: string | null | undefined) {
    this.show(reason || "操作失败，请稍后再试");
  }

  /** A message under a title, at the top of the screen. */
  notice(title: string, message: string) {
    this.tell(title, message, LONG);
  }

  /** For who doesn't see what the screen shows by itself. */
  say(message: string) {
    clearTimeout(this.silence);
    this.said = message;
    this.silence = setTimeout(this.fallSilent, LONG); // then the same words are news again
  }

  private fallSilent() {
    this.said = "";
  }

  /** What stands on the page is not said twice. */
  yieldTo(message: string) {
    if (this.text === message) this.hide();
  }

  private tell(title: string, text: string, time: number) {
    clearTimeout(this.timer);
    this.title = title;
    this.text = text;
    this.isShown = text !== "";
    this.timer = setTimeout(this.hide, time);
  }

  private hide() {
    this.isShown = false;
  }
}

export const VelmoraToast = new Toast();

/** Above all pages: a screen reader hears nothing of a page that is covered. */
export const ToastView = observer(() => (
  <>
    <p role="status" className="sr-only">
      {VelmoraToast.said}
    </p>
    <div
      role="status"
      aria-live="polite"
      className="pointer-events-none absolute inset-0 flex items-center justify-center px-40"
    >
      {VelmoraToast.isShown && VelmoraToast.title && (
        <div className="absolute inset-x-12 top-[calc(env(safe-area-inset-top,0px)+8px)] rounded-12 bg-white px-16 py-12 shadow-[0_4px_20px_rgb(0_0_0/0.16)] transition duration-300 starting:-translate-y-full starting:opacity-0">
          <p className="text-15 font-medium">{VelmoraToast.title}</p>
          <p className="mt-2 text-13 text-ink-soft">{VelmoraToast.text}</p>
        </div>
      )}
      {VelmoraToast.isShown && !VelmoraToast.title && (
        <div className="animate-rise rounded-8 bg-black/60 px-16 py-10 text-center text-15 backdrop-blur-md whitespace-pre-line text-white">
          {VelmoraToast.text}
        </div>
      )}
    </div>
  </>
));
