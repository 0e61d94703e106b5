/*
 * Shows a layer as a drawer inside an element of its own, and leaves it to the navigator whether
 * the layer is open. When the drawer asks to close, the request goes to `navigator.back()`, and
 * the drawer then follows `layer.isOpen`. The layer is removed from the transitions only when the
 * closing movement has ended, so that it can still be seen sliding down.
 */
import { Drawer } from "@base-ui/react/drawer";
import { observer } from "mobx-react-lite";
import { type PropsWithChildren, useLayoutEffect, useRef, useState } from "react";
import type { FrameProps } from "@/core/transitions";
import { bringIntoSight } from "./bring_into_sight";

const EASE = "duration-350 ease-[cubic-bezier(0.32,0.72,0,1)]";

/** A bottom sheet, which can be pulled down. */
export const SheetFrame = observer(({ layer, transitions, children }: PropsWithChildren<FrameProps>) => {
  // Kept in state and not in a ref: the portal needs this element as its container, so the drawer
  // opens in the render after the element is there.
  const [frame, setFrame] = useState<HTMLDivElement | null>(null);
  useLayoutEffect(() => (frame ? transitions.addFrame(layer, frame) : undefined), [layer, transitions, frame]);
  const popup = useRef<HTMLDivElement>(null);

  /** A tap outside, Escape, a pull downwards and the back key all end in `navigator.back()`. */
  const onOpenChange = (_: boolean, details: Drawer.Root.ChangeEventDetails) => {
    // Cancelled before the navigator hears of it, so this press neither closes the sheet nor goes
    // back.
    if (details.reason === "outside-press" && transitions.taps.fresh === layer) return details.cancel();
    const isBackKey = details.reason === "close-watcher";
    // Other requests count only for the layer on top, and only if nothing has prevented the
    // event's default. The back key skips both conditions.
    const isForUs = transitions.navigator.top === layer && !details.event.defaultPrevented;
    if (isBackKey || isForUs) transitions.navigator.back();
    // The layer may still be open after `back()`, or `back()` was not called at all. The drawer's
    // own change is then cancelled, which keeps it in step with the layer.
    if (layer.isOpen) details.cancel();
  };
  return (
    <div
      ref={setFrame}
      className={`absolute inset-0 overflow-hidden ${layer.isOpen ? transitions.tapClass(layer) : ""}`}
      style={{ zIndex: layer.id, visibility: transitions.isHidden(layer) ? "hidden" : undefined }}
      inert={transitions.navigator.top !== layer}
    >
      <Drawer.Root
        open={!!frame && layer.isOpen}
        modal={transitions.navigator.top === layer ? "trap-focus" : false}
        onOpenChange={onOpenChange}
        onOpenChangeComplete={(open) => (open ? bringIntoSight(popup.current!) : transitions.remove(layer))}
      >
        <Drawer.Portal container={frame}>
          <Drawer.Backdrop
            className={`absolute inset-0 bg-black opacity-[calc(0.5*(1-var(--drawer-swipe-progress)))] transition-opacity ${EASE} data-ending-style:opacity-0 data-starting-style:opacity-0 data-swiping:duration-0`}
          />
          <Drawer.Viewport className="absolute inset-0 flex items-end">
            <Drawer.Popup
              ref={popup}
              initialFocus={popup}
              aria-labelledby={layer.titleId}
              className={`sheet-frame max-h-[92%] w-full touch-auto scrolls-y rounded-t-12 bg-white pb-(--bar) outline-none transition-transform ${EASE} [transform:translateY(var(--drawer-swipe-movement-y))] data-ending-style:[transform:translateY(100%)] data-starting-style:[transform:translateY(100%)] data-swiping:duration-0 data-swiping:select-none`}
            >
              {children}
            </Drawer.Popup>
          </Drawer.Viewport>
        </Drawer.Portal>
      </Drawer.Root>
    </div>
  );
});
