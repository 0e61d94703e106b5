import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { afterTap } from "../after_tap";
import { VelmoraToast } from "../velmora_toast";
import { FilterGroup, FilterTile } from "./filter_group";
import { FilterSheet } from "./filter_sheet";

type Value = string | number;

export interface Option {
  name: string | null;
  /** Null stands for "不限" and the like: it is chosen when nothing else is. */
  value: Value | null;
}

export interface OptionGroup {
  title: string;
  options: readonly Option[];
  /** How many go together; one otherwise. */
  most?: number;
}

/** The values chosen in each group. */
export type Options<K extends string> = Record<K, readonly Value[]>;

/** A filter over options of one's own. Null unless it is confirmed. */
export const showOptionFilter = <K extends string>(
  groups: Record<K, OptionGroup>,
  chosen: Partial<Options<K>> = {},
): Promise<Options<K> | null> => navigator.openSheet(<OptionFilter groups={groups} chosen={chosen} />);

interface FilterProps {
  groups: Record<string, OptionGroup>;
  chosen: Partial<Options<string>>;
}

function OptionFilter({ groups, chosen: before }: FilterProps) {
  const layer = useLayer();
  const keys = Object.keys(groups);
  const [chosen, setChosen] = useState<Options<string>>(() => optionsOf(keys, before));
  const tap = (key: string, { value }: Option) => {
    const { most = 1 } = groups[key]!;
    const values = valuesAfter(chosen[key]!, value, most);
    if (values) setChosen({ ...chosen, [key]: values });
    else VelmoraToast.show(`最多选择${most}个`);
  };
  return (
    <FilterSheet
      height="auto"
      count={Object.values(chosen).flat().length}
      onReset={() => setChosen(optionsOf(keys))}
      onConfirm={() => layer.close(chosen)}
    >
      {keys.map((key) => (
        <FilterGroup key={key} title={groups[key]!.title}>
          {groups[key]!.options.map((option, index) => (
            <FilterTile
              key={index}
              text={option.name}
              isChosen={option.value === null ? chosen[key]!.length === 0 : chosen[key]!.includes(option.value)}
              onTap={() => tap(key, option)}
            />
          ))}
        </FilterGroup>
      ))}
    </FilterSheet>
  );
}

/** Null when there is no room for another one. */
function valuesAfter(chosen: readonly Value[], tapped: Value | null, most: number): Value[] | null {
  if (tapped === null) return [];
  return most === 1 ? [tapped] : afterTap(chosen, tapped, most);
}

const optionsOf = (keys: string[], chosen: Partial<Options<string>> = {}): Options<string> =>
  Object.fromEntries(keys.map((key) => [key, chosen[key] ?? []]));
