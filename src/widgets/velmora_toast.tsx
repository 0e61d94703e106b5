import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";

const SHORT = 2000;

class Toast {
  text = "";
  isShown = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable<this, "timer">(this, { timer: false }, { autoBind: true });
  }

  /** A short message in the middle of the screen; nothing to say shows nothing. */
  show(message: string | null | undefined) {
    clearTimeout(this.timer);
    this.text = message ?? "";
    this.isShown = this.text !== "";
    this.timer = setTimeout(this.hide, SHORT);
  }

  private hide() {
    this.isShown = false;
  }
}

export const VelmoraToast = new Toast();

export const ToastView = observer(() => (
  <div
    role="status"
    aria-live="polite"
    className="pointer-events-none absolute inset-0 flex items-center justify-center px-40"
  >
    {VelmoraToast.isShown && (
      <div className="animate-rise rounded-8 bg-black/60 px-16 py-10 text-center text-15 whitespace-pre-line text-white">
        {VelmoraToast.text}
      </div>
    )}
  </div>
));
