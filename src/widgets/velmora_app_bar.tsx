import { ChevronLeft } from "lucide-react";
import type { ReactNode } from "react";
import { navigator } from "@/core/navigator";
import { IconButton } from "./icon_button";

export interface AppBarProps {
  barTitle?: ReactNode;
  /** A row of tabs in place of the title. */
  tabs?: ReactNode;
  titleColor?: string;
  bgColor?: string;
  isBack?: boolean;
  /** Takes the place of the back arrow; its own taps apply. */
  backIcon?: ReactNode;
  backColor?: string;
  /** In place of what the back key does. */
  onTapBack?: () => void;
  actions?: ReactNode;
}

interface BarButtonProps {
  title: string;
  enabled?: boolean;
  /** Beside the page's purpose, as a way out is. */
  isQuiet?: boolean;
  onTap: () => void;
}

/** A word at the right of the app bar that can be tapped. */
export const BarButton = ({ title, enabled = true, isQuiet = false, onTap }: BarButtonProps) => (
  <button
    type="button"
    disabled={!enabled}
    className={`h-44 px-12 disabled:text-ink-faint ${isQuiet ? "text-14 text-ink-soft" : "text-16 font-medium text-brand"}`}
    onClick={() => onTap()}
  >
    {title}
  </button>
);

/** Saves, at the right of an app bar that has no title. */
export const ActionsSave = ({ onTap }: { onTap: () => void }) => (
  <button
    type="button"
    className="relative mr-12 h-32 w-96 rounded-16 bg-brand-gradient text-16 font-bold text-white before:absolute before:-inset-6"
    onClick={() => onTap()}
  >
    保存
  </button>
);

export function VelmoraAppBar({
  barTitle,
  tabs,
  titleColor = "black",
  bgColor = "white",
  isBack = true,
  backIcon,
  backColor = "black",
  onTapBack,
  actions,
}: AppBarProps) {
  return (
    <header className="relative z-10 shrink-0 pt-[env(safe-area-inset-top,0px)]" style={{ background: bgColor }}>
      <div className="relative flex h-44 items-center justify-between">
        {isBack &&
          (backIcon ?? (
            <IconButton label="返回" className="z-10" onTap={onTapBack ?? navigator.back}>
              <ChevronLeft className="size-28" strokeWidth={1.6} style={{ color: backColor }} />
            </IconButton>
          ))}
        {tabs && <div className="z-10 flex min-w-0 flex-1 px-4">{tabs}</div>}
        {barTitle && (
          <h1
            className="pointer-events-none absolute inset-x-56 truncate text-center text-18 font-semibold"
            style={{ color: titleColor }}
          >
            {barTitle}
          </h1>
        )}
        <div className="z-10 ml-auto flex shrink-0 items-center pr-12">{actions}</div>
      </div>
    </header>
  );
}
