/*
 * Draws the small controls with which something is chosen: a chip, two kinds of mark and a switch
 * between two sides. None of them keeps what was chosen: they paint what their props say, and the
 * chip and the switch hand a tap to the owner, so the look changes only once the owner passes the
 * new value back in. The two marks take no tap themselves.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { Check } from "lucide-react";
import { unit } from "./unit";
import { VelmoraImage } from "./velmora_image";

interface StateButtonProps {
  title: string;
  selected: boolean;
  /**
   * Comes back through `onTap` as it was given, also on a tap of a chip that is already selected,
   * so the owner decides whether that takes the choice away.
   */
  value: number;
  onTap: (value: number) => void;
}

/** A chip that is chosen or not. */
export const VelmoraStateButton = ({ title, selected, value, onTap }: StateButtonProps) => (
  <button
    type="button"
    aria-pressed={selected}
    className={`relative h-25 shrink-0 rounded-[calc(12.5*var(--spacing))] border-[0.5px] px-15 text-13 leading-none before:absolute before:-inset-y-8 before:inset-x-0 ${
      selected ? "border-brand bg-brand/10 text-brand" : "border-ink-faint/57 bg-white"
    }`}
    onClick={() => onTap(value)}
  >
    {title}
  </button>
);

/** The round check mark of a choice; the row that it stands in takes the tap. */
export const CheckRadioWidget = ({ selected }: { selected: boolean }) => (
  <span
    className={`flex size-12 shrink-0 items-center justify-center rounded-full border ${
      selected ? "border-brand bg-brand text-white" : "border-ink-soft/40 bg-ground"
    }`}
  >
    {selected && <Check className="size-10" strokeWidth={3} />}
  </span>
);

/** A red tick on what is chosen, an empty circle on the rest. */
export const ChoiceMark = ({ isChosen, size }: { isChosen: boolean; size: number }) =>
  isChosen ? (
    <VelmoraImage source="assets/images/check_mark1.svg" width={size} height={size} />
  ) : (
    <span
      className="inline-block shrink-0 rounded-full border border-ink-soft bg-white align-middle"
      style={{ width: unit(size), height: unit(size) }}
    />
  );

interface SwitchButtonProps {
  /** What is chosen here, for a screen reader. */
  label?: string;
  /**
   * 0 for the left side, 1 for the right, by the place in the array of titles; with another number
   * neither side is checked.
   */
  selectedIndex: number;
  leftTitle?: string;
  rightTitle?: string;
  onChanged: (index: number) => void;
}

/** One of two. */
export const SwitchButton = ({
  label,
  selectedIndex,
  leftTitle = "",
  rightTitle = "",
  onChanged,
}: SwitchButtonProps) => (
  <RadioGroup
    aria-label={label}
    value={selectedIndex}
    onValueChange={(index) => onChanged(index)}
    className="flex h-30 shrink-0 overflow-hidden rounded-6 border border-brand text-14"
  >
    {[leftTitle, rightTitle].map((title, index) => (
      <Radio.Root
        key={index === 0 ? "left" : "right"}
        value={index}
        className="flex cursor-pointer items-center border-brand px-16 text-brand transition-colors not-first:border-l data-checked:bg-brand data-checked:text-white"
      >
        {title}
      </Radio.Root>
    ))}
  </RadioGroup>
);
