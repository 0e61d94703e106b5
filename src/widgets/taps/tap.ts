import { followFinger, type Place } from "@/core/gestures";

export const BUTTONS = "button, [role=button], [role=tab], [role=radio], [role=checkbox], [role=menuitem]";
/** Apart from BUTTONS, as a switch has a pressed state of its own. */
export const TAPPABLE = `${BUTTONS}, [role=switch]`;

/** In pixels: a finger that moves further is no tap. */
export const MOVED = 10;

/** Listens on the window, before everybody else. */
export function listen<E extends MouseEvent>(type: string, listener: (event: E) => void) {
  addEventListener(type, (event) => listener(event as E), { capture: true });
}

/** Follows a press: `end` gets the place where the finger was lifted, or null when it was no tap. */
export function followTap(
  { pointerId, target, x, y }: PointerEvent,
  button: Element,
  end: (tap: Place | null) => void,
) {
  const cancel = followFinger(
    { pointerId, target, currentTarget: button },
    { move: (place) => Math.hypot(place.x - x, place.y - y) > MOVED && cancel(), end },
  );
}

export const clickOn = (target: Element, { x, y }: { x: number; y: number }) =>
  target.dispatchEvent(new MouseEvent("click", { bubbles: true, cancelable: true, detail: 1, clientX: x, clientY: y }));

/** From a key or a screen reader. Android's calls it a click of a mouse whose button is still down. */
export const isUnseen = ({ detail, buttons }: Pick<MouseEvent, "detail" | "buttons">) => detail === 0 || buttons === 1;

export const hasMoved = (element: Element, before: DOMRect | undefined) => {
  const { x, y } = element.getBoundingClientRect();
  return !before || Math.hypot(x - before.x, y - before.y) > MOVED;
};
