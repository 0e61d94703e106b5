/*
 * Shows a menu at its trigger, open from the first render, on the side of the trigger with more
 * room. The side is measured before the first paint and again at each change that the menu
 * reports, while the back handler closes the menu through the same `isOpen` state.
 */
import { Menu } from "@base-ui/react/menu";
import { useCallback, useLayoutEffect, useRef, useState } from "react";
import { useBackHandler } from "@/core/navigator_hooks";
import type { PopupMenuProps } from "./custom_pop_up_menu";
import { layerOf } from "./layer_of";
import { unitPixels } from "./unit";
import { VelmoraImage } from "./velmora_image";

/** The menu of `CustomPopupMenu`, which opens as soon as it is there. */
export function PopupMenu({ anchor, label, verticalMargin = -6, items }: PopupMenuProps) {
  const icon = useRef<HTMLButtonElement>(null);
  const [side, setSide] = useState<"top" | "bottom">("bottom");
  // Compares the trigger's lower edge with the middle of the window: at a height of 800, a bottom
  // of 500 opens the menu upwards and one of 300 downwards. The positioner is told not to change
  // sides by itself, so this choice stands.
  const chooseSide = () => {
    const { bottom } = icon.current!.getBoundingClientRect();
    setSide(bottom > innerHeight / 2 ? "top" : "bottom");
  };
  // A layout effect, since the ref is empty during the first render and a later effect could let
  // the menu be seen on the wrong side.
  useLayoutEffect(chooseSide, []);
  const [isOpen, setOpen] = useState(true);
  useBackHandler(
    useCallback(() => {
      setOpen(false);
      // Tells whether there was a menu to close. The callback depends on `isOpen`, or it would go
      // on answering with the first value, true.
      return isOpen;
    }, [isOpen]),
  );
  return (
    <Menu.Root
      modal={false}
      open={isOpen}
      onOpenChange={(opens) => {
        // Measured anew, because the trigger may have moved since the last time.
        chooseSide();
        setOpen(opens);
      }}
    >
      <Menu.Trigger ref={icon} aria-label={label} className="flex size-44 items-center justify-center">
        {anchor}
      </Menu.Trigger>
      <Menu.Portal container={layerOf(icon)}>
        <Menu.Backdrop className="pointer-events-none absolute inset-0 z-20 bg-black/12" />
        <Menu.Positioner
          side={side}
          sideOffset={verticalMargin * unitPixels()}
          collisionPadding={10 * unitPixels()}
          collisionAvoidance={{ side: "none", align: "shift", fallbackAxisSide: "none" }}
          className="z-20 outline-none"
        >
          <Menu.Popup className="min-w-84 divide-y divide-line overflow-hidden rounded-8 bg-white shadow-[0_2px_12px_rgb(0_0_0/0.12)] outline-none">
            {items.map(({ icon, title, onTap }) => (
              <Menu.Item
                key={title}
                className="flex h-44 cursor-pointer items-center justify-center gap-6 px-12 text-12 whitespace-nowrap outline-none presses-row data-highlighted:bg-ground"
                onClick={() => onTap()}
              >
                {icon && <VelmoraImage source={icon} width={14} height={14} />}
                {title}
              </Menu.Item>
            ))}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}
