import { BUTTONS, followTap, listen } from "./tap";

const DISABLED = ":disabled, [aria-disabled=true], [data-disabled]";

/** In milliseconds: a finger that scrolls has moved by then, so the rows below it don't flash. */
const DELAY = 80;
/** In milliseconds: even the shortest tap can be seen. */
const SHOWN_FOR = 120;

/**
 * Press feedback: marks the button under the finger with `data-down`, which index.css styles. The browser's own `:active`
 * often comes too late on phones.
 */
export function showPresses() {
  let pressed: Element | null = null;
  let timer = 0;
  const show = () => pressed?.setAttribute("data-down", "");
  const end = () => {
    clearTimeout(timer);
    pressed?.removeAttribute("data-down");
    pressed = null;
  };

  listen<PointerEvent>("pointerdown", (event) => {
    end();
    const button = (event.target as Element).closest(BUTTONS);
    if (!button || button.matches(DISABLED)) return;
    pressed = button;
    timer = window.setTimeout(show, event.pointerType === "mouse" ? 0 : DELAY);
    followTap(event, button, (tap) => {
      if (pressed !== button) return;
      if (!tap) return end();
      clearTimeout(timer);
      timer = window.setTimeout(() => {
        show();
        timer = window.setTimeout(end, SHOWN_FOR);
      });
    });
  });
}
