import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";

export interface CardTile {
  id: number | null;
  title: string;
  count?: number | null;
}

interface CardTilesProps {
  /** What is chosen here, for a screen reader. */
  label: string;
  /** What the figures count. */
  unit: string;
  tiles: readonly CardTile[];
  chosenId: number | null;
  onChoose: (id: number | null) => void;
  /** How many stand side by side, and how high they are. */
  className: string;
}

/** Cards to choose from, each with what is in it. */
export const CardTiles = ({ label, unit, tiles, chosenId, onChoose, className }: CardTilesProps) =>
  tiles.length === 0 ? (
    <p className="m-auto text-ink-faint">暂无数据</p>
  ) : (
    <RadioGroup
      aria-label={label}
      value={chosenId}
      onValueChange={onChoose}
      className={`mt-12 grid gap-10 text-center ${className}`}
    >
      {tiles.map(({ id, title, count }) => (
        <Radio.Root
          key={id}
          value={id}
          className="flex cursor-pointer flex-col items-center justify-center gap-6 rounded-8 border border-[#E3E3E3] bg-white transition-colors data-checked:border-brand data-checked:bg-[#FFF7F6]"
        >
          <span className="font-semibold">{title}</span>
          <span className="text-12 text-brand">
            共 <span className="text-24 font-semibold">{count ?? 0}</span> {unit}
          </span>
        </Radio.Root>
      ))}
    </RadioGroup>
  );
