import type { ReactNode } from "react";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { SheetPanel } from "../sheets/base_bottom_widget";

interface SheetProps {
  title: string;
  confirmText?: string;
  /** Hands the choice back, or says why it can't. */
  onConfirm: () => void;
  children: ReactNode;
}

/** The frame of a sheet that turns to a choice: "取消" and "确定" over the title. */
export function PickerSheet({ title, confirmText = "确定", onConfirm, children }: SheetProps) {
  const layer = useLayer();
  return (
    <SheetPanel radius={18}>
      <div className="flex justify-between text-14">
        <button type="button" className="h-48 px-20" onClick={() => layer.close()}>
          取消
        </button>
        <button type="button" className="h-48 px-20 text-brand" onClick={onConfirm}>
          {confirmText}
        </button>
      </div>
      {title && <LayerTitle className={"px-20 text-center text-18 font-semibold"}>{title}</LayerTitle>}
      {children}
    </SheetPanel>
  );
}

/** With the band that marks the chosen rows of its wheels. Enter confirms them. */
export const WheelSheet = ({ children, ...frame }: SheetProps) => (
  <PickerSheet {...frame}>
    <div
      role="group"
      className="relative isolate mx-16 my-12 flex h-250 shrink-0"
      onKeyDown={({ key }) => key === "Enter" && frame.onConfirm()}
    >
      <div className="absolute inset-x-0 top-102 -z-10 h-46 rounded-4 bg-ground" />
      {children}
    </div>
  </PickerSheet>
);
