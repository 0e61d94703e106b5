import type { ReactNode } from "react";
import { S } from "@/common/l10n";
import { TitledSheet } from "../sheets/titled_sheet";
import { percentSeen } from "../unit";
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
export const FilterSheet = ({ count, onReset, onConfirm, height = percentSeen(80), children }: FilterSheetProps) => (
  <TitledSheet
    title={S.current.filter}
    height={height}
    footer={
      <div className="flex h-84 items-center gap-9 border-t-[0.5px] border-line px-24">
        <VelmoraLongButton title="重置" className="w-90" {...quietLook} onPressed={onReset} />
        <VelmoraLongButton
          title={S.current.confirm + (count > 0 ? `(${count})` : "")}
          className="flex-1"
          onPressed={onConfirm}
        />
      </div>
    }
  >
    {children}
  </TitledSheet>
);
