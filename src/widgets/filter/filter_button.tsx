import { ChevronDown } from "lucide-react";
import { VelmoraImage } from "../velmora_image";

interface FilterButtonProps {
  title: string;
  /** Stands before the title in place of the arrow behind it. */
  icon?: string;
  isOn: boolean;
  onTap: () => void;
}

/** Red while it keeps something out of the list. */
export const FilterButton = ({ title, icon, isOn, onTap }: FilterButtonProps) => (
  <button
    type="button"
    aria-pressed={isOn}
    className={`flex h-44 items-center gap-4 px-12 text-14 ${isOn ? "text-brand" : "text-ink-soft"}`}
    onClick={() => onTap()}
  >
    {icon && <VelmoraImage source={icon} width={14} height={14} color="currentColor" />}
    {title}
    {!icon && <ChevronDown className="size-14" />}
  </button>
);
