import type { ReactNode, Ref } from "react";
import { LayerTitle } from "@/core/navigator_hooks";
import { CloseButton } from "../icon_button";
import { SheetPanel } from "./base_bottom_widget";

interface TitledSheetProps {
  title: string;
  /** The title begins where the content does, as over a text; otherwise it stands in the middle. */
  isLeft?: boolean;
  /** Small, under the title. */
  note?: string;
  /** False where a tap on the content, or one of the buttons, is the way out. */
  canClose?: boolean;
  /** As high as its content otherwise. */
  height?: number | string;
  /** Stays in sight below what scrolls: buttons, or a bar of its own. */
  footer?: ReactNode;
  /** What scrolls. */
  ref?: Ref<HTMLDivElement>;
  className?: string;
  children: ReactNode;
}

/** The frame of a sheet: its title, a mark that closes it, what scrolls, and buttons. */
export const TitledSheet = ({
  title,
  isLeft = false,
  note,
  canClose = true,
  height,
  footer,
  ref,
  className = "pt-12",
  children,
}: TitledSheetProps) => (
  <SheetPanel height={height}>
    <header className={`relative min-h-52 shrink-0 px-24 pt-20 pb-8 ${isLeft ? "" : "text-center"}`}>
      <LayerTitle className={`leading-24 font-semibold ${isLeft ? "pr-24 text-20" : "px-24 text-18"}`}>
        {title}
      </LayerTitle>
      {note && <p className="mt-6 text-13 text-ink-soft">{note}</p>}
      {canClose && <CloseButton className="absolute top-10 right-13" />}
    </header>
    <div ref={ref} className={`relative min-h-0 flex-1 scrolls-y px-24 ${className}`}>
      {children}
    </div>
    {footer && <footer className="shrink-0 holds-buttons has-[>button]:pb-24">{footer}</footer>}
  </SheetPanel>
);
