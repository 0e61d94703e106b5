import type { ReactNode } from "react";
import { CloseButton } from "../icon_button";
import { percentSeen, unit } from "../unit";
import { VelmoraImage } from "../velmora_image";
import "./sheet_panel.css";

interface PanelProps {
  /** Units of the drawing, or a length of its own; without one the panel is as high as its content. */
  height?: number | string;
  radius?: number;
  className?: string;
  children: ReactNode;
}

/** The white ground of a sheet. Its shadow fills the gap below when a thumb pulls it up. */
export const SheetPanel = ({ height, radius = 24, className = "", children }: PanelProps) => (
  <div
    className={`sheet-panel relative flex max-h-[calc(92*var(--seen))] flex-col overflow-hidden bg-white shadow-[0_100px_white] pb-(--bar) text-ink ${className}`}
    style={{
      height: typeof height === "number" ? unit(height) : height,
      borderTopLeftRadius: unit(radius),
      borderTopRightRadius: unit(radius),
    }}
  >
    {children}
  </div>
);

/** What a sheet covers of the screen unless it says otherwise; on a phone held sideways that would be too little. */
export const USUAL_HEIGHT = `max(${percentSeen(56.25)}, ${unit(300)})`;

interface FrameProps {
  maxHeight?: number | string;
  showCancelIcon?: boolean;
  cancelIcon?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** The frame of the app's sheets: a panel of a fixed height and, where wanted, a mark that closes it. */
export function BaseBottomWidget({
  maxHeight = USUAL_HEIGHT,
  showCancelIcon = false,
  cancelIcon,
  className = "",
  children,
}: FrameProps) {
  return (
    <SheetPanel height={maxHeight}>
      {showCancelIcon && (
        <CloseButton className="m-2 self-end">
          {cancelIcon ?? <VelmoraImage source="assets/images/cancel.svg" width={12} height={12} />}
        </CloseButton>
      )}
      <div className={`flex min-h-0 flex-1 flex-col ${className}`}>{children}</div>
    </SheetPanel>
  );
}
