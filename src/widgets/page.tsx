import type { PointerEvent, ReactNode } from "react";
import { isDoubleTap } from "@/core/tap_guard";
import { type AppBarProps, VelmoraAppBar } from "./velmora_app_bar";

interface PageProps {
  title?: ReactNode;
  /** Further wishes for the app bar; null leaves it out. */
  appBar?: AppBarProps | null;
  /** Lets white cards stand out; otherwise the page is white. */
  isGrey?: boolean;
  /** Another colour than these. The app bar has the page's colour too, unless it names its own. */
  background?: string;
  /** Stays in sight below what scrolls: buttons, or a bar of its own. */
  footer?: ReactNode;
  /** False when the page scrolls by itself, in a list for example. */
  scrolls?: boolean;
  className?: string;
  children?: ReactNode;
}

/** The ground of a page about a company's people or cards: `<Page {...warmLook} title="库存道具">`. */
export const warmLook = {
  background: "linear-gradient(#FFF0F0, #FFF9EF, #FFFFFF)",
  appBar: { bgColor: "transparent" },
};

const FIELDS = "input, textarea, [contenteditable]";

/** The frame of a screen: app bar, what scrolls, and a footer. A tap beside a text field closes the keyboard. */
export function Page({
  title,
  appBar = {},
  isGrey = false,
  background = isGrey ? "var(--color-ground)" : "white",
  footer,
  scrolls = true,
  className = "",
  children,
}: PageProps) {
  return (
    <div className="flex h-full flex-col" style={{ background }} onPointerUp={closeKeyboard}>
      {appBar && <VelmoraAppBar barTitle={title} bgColor={background} {...appBar} />}
      <main
        className={`relative min-h-0 flex-1 ${scrolls ? "scrolls-y" : "flex flex-col overflow-hidden"} ${className}`}
      >
        {children}
      </main>
      {footer && (
        <footer className="shrink-0 pb-(--foot)">
          <div className="holds-buttons">{footer}</div>
        </footer>
      )}
    </div>
  );
}

/**
 * A tap, not the start of a scroll: what lies under the finger would move. A button's tap is the button's alone, and a double
 * tap that opens a page leaves its field the keyboard.
 */
function closeKeyboard({ target, nativeEvent }: PointerEvent) {
  const focused = document.activeElement;
  if (!(focused instanceof HTMLElement) || !focused.matches(FIELDS)) return;
  const isForOthers = (target as Element).closest(`${FIELDS}, search, label, button, .takes-no-taps`);
  if (!isForOthers && !isDoubleTap(nativeEvent)) focused.blur();
}
