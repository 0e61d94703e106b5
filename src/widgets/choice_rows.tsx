import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import type { ReactNode } from "react";
import { ChoiceMark } from "./velmora_choice";

interface ChoiceRowsProps<T> {
  /** What is chosen here, for a screen reader. */
  label: string;
  rows: readonly T[];
  chosen: T | null;
  onChoose: (row: T) => void;
  /** What stands in a row, before its mark. */
  children: (row: T) => ReactNode;
}

/** One row out of several, on a page or sheet whose button then takes it. */
export const ChoiceRows = <T,>({ label, rows, chosen, onChoose, children }: ChoiceRowsProps<T>) => (
  <RadioGroup
    className="pt-8"
    aria-label={label}
    value={chosen}
    onValueChange={(row: T | null) => row !== null && onChoose(row)}
  >
    {rows.map((row, index) => (
      <Radio.Root
        key={index}
        value={row}
        className="flex min-h-56 w-full cursor-pointer items-center justify-between gap-12 border-b-[0.5px] border-line py-8 text-left text-16 presses-row [--reach:calc(24*var(--spacing))]"
      >
        {children(row)}
        <ChoiceMark isChosen={row === chosen} size={16} />
      </Radio.Root>
    ))}
  </RadioGroup>
);
