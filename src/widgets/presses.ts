const BUTTONS = "button, [role=button], [role=tab], [role=radio], [role=checkbox], [role=menuitem]";
const SLEEPING = ":disabled, [aria-disabled=true], [data-disabled]";

/** By then a finger that scrolls is on its way, and what it passes does not flash. */
const CERTAIN = 80;
/** So long even the shortest tap is seen. */
const SEEN = 120;
/** Further than a tap trembles, in pixels. */
const MOVED = 10;

/**
 * Marks the button under the finger with `data-down`; index.css has the looks. The browser's own `:active` comes too
 * late for that: after a touch, on many phones.
 */
export function showPresses() {
  let pressed: Element | null = null;
  let start = { x: 0, y: 0 };
  let timer = 0;
  const show = () => pressed?.setAttribute("data-down", "");
  const end = () => {
    clearTimeout(timer);
    pressed?.removeAttribute("data-down");
    pressed = null;
  };
  const follow = (type: string, listener: (event: PointerEvent) => void) =>
    addEventListener(type, (event) => listener(event as PointerEvent), { capture: true, passive: true });

  follow("pointerdown", ({ target, pointerType, x, y }) => {
    end();
    const button = (target as Element).closest(BUTTONS);
    if (!button || button.matches(SLEEPING)) return;
    pressed = button;
    start = { x, y };
    timer = window.setTimeout(show, pointerType === "mouse" ? 0 : CERTAIN);
  });
  follow("pointermove", ({ x, y }) => {
    if (pressed && Math.hypot(x - start.x, y - start.y) > MOVED) end();
  });
  follow("pointerup", () => {
    clearTimeout(timer);
    show();
    timer = window.setTimeout(end, SEEN);
  });
  follow("pointercancel", end);
}
