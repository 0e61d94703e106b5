import { Menu } from "@base-ui/react/menu";
import { Ellipsis } from "lucide-react";
import { type ReactNode, useRef, useState } from "react";
import { layerOf } from "./layer_of";
import { unitPixels } from "./unit";
import { VelmoraImage } from "./velmora_image";

interface PopupMenuProps {
  /** The icon that opens the menu. */
  anchor?: ReactNode;
  label?: string;
  /** Between the icon's tap area and the menu. */
  verticalMargin?: number;
  /** `PopupMenuItem`s. */
  children: ReactNode;
}

/** A small menu beside its icon: below it in the upper half of the screen, above it in the lower one. */
export function CustomPopupMenu({
  anchor = <Ellipsis className="size-24" />,
  label = "更多",
  verticalMargin = -6,
  children,
}: PopupMenuProps) {
  const icon = useRef<HTMLButtonElement>(null);
  const [side, setSide] = useState<"top" | "bottom">("bottom");
  return (
    <Menu.Root
      modal={false}
      onOpenChange={() => {
        const { bottom } = icon.current!.getBoundingClientRect();
        setSide(bottom > innerHeight / 2 ? "top" : "bottom");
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
            {children}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}

interface ItemProps {
  /** A bundled picture. */
  icon?: string;
  title: string;
  onTap: () => void;
}

export const PopupMenuItem = ({ icon, title, onTap }: ItemProps) => (
  <Menu.Item
    className="flex h-44 cursor-pointer items-center justify-center gap-6 px-12 text-12 whitespace-nowrap outline-none presses-row data-highlighted:bg-ground"
    onClick={() => onTap()}
  >
    {icon && <VelmoraImage source={icon} width={14} height={14} />}
    {title}
  </Menu.Item>
);
