/*
 * Shows an explanation in a popover next to its trigger. One `isOpen` state drives it: the popover
 * reports taps on the trigger or outside through `onOpenChange`, a tap on the bubble closes it
 * directly, and the back handler closes it too.
 */
import { Popover } from "@base-ui/react/popover";
import { CircleQuestionMark } from "lucide-react";
import { type ReactNode, useCallback, useRef, useState } from "react";
import { useBackHandler } from "@/core/navigator_hooks";
import { layerOf } from "./layer_of";
import { unitPixels } from "./unit";

interface HelpBubbleProps {
  /** What a screen reader calls the question mark. */
  label?: string;
  /**
   * Stands in for the question mark; the trigger keeps its label and its enlarged touch area.
   */
  icon?: ReactNode;
  children: ReactNode;
}

/** A question mark, and beside it a few words of explanation until the next tap anywhere. */
export function HelpBubble({
  label = "说明",
  icon = <CircleQuestionMark className="size-16 text-ink-faint" />,
  children,
}: HelpBubbleProps) {
  const [isOpen, setOpen] = useState(false);
  // Gives `layerOf` the element from which it finds the container for the portal.
  const mark = useRef<HTMLButtonElement>(null);
  useBackHandler(
    useCallback(() => {
      // Closing an already closed bubble changes nothing. The returned `isOpen` is the value from
      // before this call, true only if there was a bubble to close, which is why the callback
      // depends on it.
      setOpen(false);
      return isOpen;
    }, [isOpen]),
  );
  return (
    <Popover.Root open={isOpen} onOpenChange={(isOpen) => setOpen(isOpen)}>
      <Popover.Trigger
        ref={mark}
        aria-label={label}
        className="relative inline-flex align-middle before:absolute before:-inset-14"
      >
        {icon}
      </Popover.Trigger>
      <Popover.Portal container={layerOf(mark)}>
        <Popover.Positioner
          sideOffset={8 * unitPixels()}
          collisionPadding={12 * unitPixels()}
          className="z-30 outline-none"
        >
          <Popover.Popup
            className="max-w-260 animate-rise rounded-8 bg-ink px-12 py-8 text-13 leading-[1.5] text-white outline-none"
            onClick={() => setOpen(false)}
          >
            <Popover.Arrow className="border-x-6 border-b-6 border-x-transparent border-b-ink data-[side=bottom]:-top-6 data-[side=top]:-bottom-6 data-[side=top]:rotate-180" />
            {children}
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  );
}
