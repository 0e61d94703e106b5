/*
 * Draws a title row that opens and closes the content below it. Whether it is open is kept by the
 * collapsible itself, so the owner hears of a change but cannot force one through the props. The
 * panel slides by a CSS transition between no height and the measured height that the library puts
 * in a variable.
 */
import { Collapsible } from "@base-ui/react/collapsible";
import { ChevronDown } from "lucide-react";
import type { CSSProperties, ReactNode } from "react";

interface ExpansionTileProps {
  /**
   * Stands inside the trigger, so a tap on it toggles the group.
   */
  title: ReactNode;
  /**
   * Read only when the tile first appears; changing it later neither opens nor closes the group.
   */
  initiallyExpanded?: boolean;
  onExpansionChanged?: (isOpen: boolean) => void;
  /** Stands before the arrow. */
  trailing?: ReactNode;
  /** Of the arrow while the group is open. */
  iconColor?: string;
  collapsedIconColor?: string;
  /** Not in the page while the group is closed. */
  children: ReactNode;
}

/** A group that slides open below its title. */
export const VelmoraExpansionTile = ({
  title,
  initiallyExpanded = false,
  onExpansionChanged,
  trailing,
  iconColor = "var(--color-ink-soft)",
  collapsedIconColor = "var(--color-ink-soft)",
  children,
}: ExpansionTileProps) => (
  <Collapsible.Root defaultOpen={initiallyExpanded} onOpenChange={(isOpen) => onExpansionChanged?.(isOpen)}>
    <Collapsible.Trigger
      className="group flex min-h-48 w-full items-center gap-8 text-left text-16"
      style={{ "--open": iconColor, "--closed": collapsedIconColor } as CSSProperties}
    >
      <span className="min-w-0 flex-1">{title}</span>
      {trailing}
      <ChevronDown className="size-20 shrink-0 text-(--closed) transition-[rotate,color] duration-200 ease-in group-data-panel-open:rotate-180 group-data-panel-open:text-(--open)" />
    </Collapsible.Trigger>
    <Collapsible.Panel className="h-(--collapsible-panel-height) overflow-hidden transition-[height] duration-200 ease-in data-ending-style:h-0 data-starting-style:h-0">
      {children}
    </Collapsible.Panel>
  </Collapsible.Root>
);
