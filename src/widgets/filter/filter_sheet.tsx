import type { ReactNode } from "react";
import { SheetTitle } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { CloseButton } from "../icon_button";
import { SheetPanel } from "../sheets/base_bottom_widget";
import { quietLook, VelmoraLongButton } from "../velmora_long_button";

interface FilterSheetProps {
  /** How much is chosen. */
  count: number;
  onReset: () => void;
  onConfirm: () => void;
  height?: string;
  /** The groups. */
  children: ReactNode;
}

/** The frame of every filter: groups that scroll, and below them "重置" and "确定" with the number of what is chosen. */
export const FilterSheet = ({ count, onReset, onConfirm, height = "80dvh", children }: FilterSheetProps) => (
  <SheetPanel height={height}>
    <header className="relative flex h-64 shrink-0 items-center justify-center">
      <SheetTitle className="text-22 font-semibold">{S.current.filter}</SheetTitle>
      <CloseButton className="absolute right-13" />
    </header>
    <div className="min-h-0 flex-1 scrolls-y px-24">{children}</div>
    <footer className="flex h-84 shrink-0 items-center gap-9 border-t-[0.5px] border-line px-24">
      <VelmoraLongButton title="重置" className="w-90!" {...quietLook} onPressed={onReset} />
      <VelmoraLongButton
        title={S.current.confirm + (count > 0 ? `(${count})` : "")}
        className="flex-1"
        onPressed={onConfirm}
      />
    </footer>
  </SheetPanel>
);
