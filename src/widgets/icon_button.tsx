import type { ReactNode } from "react";
import { asset } from "@/assets";
import { useLayer } from "@/core/navigator_hooks";

interface IconButtonProps {
  /** What a screen reader says. */
  label: string;
  /** For what is on or off. */
  isOn?: boolean;
  onTap: () => void;
  className?: string;
  children: ReactNode;
}

/** An icon with room for a finger around it. */
export const IconButton = ({ label, isOn, onTap, className = "", children }: IconButtonProps) => (
  <button
    type="button"
    aria-label={label}
    aria-pressed={isOn}
    className={`flex size-44 shrink-0 items-center justify-center print:hidden ${className}`}
    onClick={() => onTap()}
  >
    {children}
  </button>
);

interface CloseButtonProps {
  className?: string;
  /** Another mark than the usual one. */
  children?: ReactNode;
}

/** Closes the sheet or page that it stands in. */
export function CloseButton({
  className,
  children = <img src={asset("assets/images/close1.svg")} alt="" className="size-22" />,
}: CloseButtonProps) {
  const layer = useLayer();
  return (
    <IconButton label="关闭" className={className} onTap={() => layer.close()}>
      {children}
    </IconButton>
  );
}
