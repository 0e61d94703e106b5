import { Ellipsis } from "lucide-react";
import { type ReactNode, useState } from "react";
import { navigator } from "@/core/navigator";
import type { PopupMenu } from "./pop_up_menu";

export interface PopupMenuItem {
  /** A bundled picture. */
  icon?: string;
  title: string;
  onTap: () => void;
}

export interface PopupMenuProps {
  /** The icon that opens the menu. */
  anchor?: ReactNode;
  label?: string;
  /** Between the icon's tap area and the menu. */
  verticalMargin?: number;
  items: readonly PopupMenuItem[];
}

/**
 * A small menu beside its icon: below it in the upper half of the screen, above it in the lower one. Its script comes with
 * the first tap.
 */
export function CustomPopupMenu({
  anchor = <Ellipsis className="size-24" />,
  label = "更多",
  ...menu
}: PopupMenuProps) {
  const [Menu, setMenu] = useState<typeof PopupMenu | null>(null);
  if (Menu) return <Menu anchor={anchor} label={label} {...menu} />;
  const open = async () => {
    const script = await navigator.loadModule(import("./pop_up_menu"));
    if (script) setMenu(() => script.PopupMenu);
  };
  return (
    <button
      type="button"
      aria-label={label}
      aria-haspopup="menu"
      className="flex size-44 items-center justify-center"
      onClick={open}
    >
      {anchor}
    </button>
  );
}
