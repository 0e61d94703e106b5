/*
 * Opens a sheet over groups of options that the caller defines and resolves with the values chosen
 * in each. The state holds one list of values per group key, filled for all keys at the start, and
 * taps replace the list of their own group. Confirming closes the layer with that state.
 */
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { afterTap } from "../after_tap";
import { VelmoraToast } from "../velmora_toast";
import { FilterGroup, FilterTile } from "./filter_group";
import { FilterSheet } from "./filter_sheet";

export interface Option<V> {
  name: string | null;
  /** Null stands for "不限" and the like: it is chosen when nothing else is. */
  value: V | null;
}

export interface OptionGroup<V = unknown> {
  title: string;
  options: readonly Option<V>[];
  /** How many go together; one otherwise. */
  most?: number;
}

type Groups = Record<string, OptionGroup>;

/** The values chosen in each group. */
export type Options<G extends Groups = Groups> = {
  /**
   * The value type is inferred beside null, so options of `string | null` give a list of `string`:
   * no choice is an empty list, never a null in it.
   */
  [K in keyof G]: readonly (G[K] extends OptionGroup<infer V> ? V : never)[];
};

/** A filter over options of one's own. Null unless it is confirmed. */
export const showOptionFilter = <G extends Groups>(
  groups: G,
  chosen: Partial<Options<G>> = {},
): Promise<Options<G> | null> => navigator.openSheet(<OptionFilter groups={groups} chosen={chosen} />);

interface FilterProps {
  groups: Groups;
  chosen: Partial<Options>;
}

function OptionFilter({ groups, chosen: before }: FilterProps) {
  const layer = useLayer();
  const keys = Object.keys(groups);
  // Goes through `optionsOf` because `before` may lack groups, while the code below reads
  // `chosen[key]!` for every key.
  const [chosen, setChosen] = useState<Options>(() => optionsOf(keys, before));
  const tap = (key: string, value: unknown) => {
    const { most = 1 } = groups[key]!;
    // With `most` at 2 and two values chosen, a tap on a third gives null: the state stays and the
    // toast names the limit.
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
              onTap={() => tap(key, option.value)}
            />
          ))}
        </FilterGroup>
      ))}
    </FilterSheet>
  );
}

/** Null when there is no room for another one. */
function valuesAfter(chosen: readonly unknown[], tapped: unknown, most: number): unknown[] | null {
  // The null option empties its group and is not stored, so it adds nothing to the count and is
  // lit by the empty list.
  if (tapped === null) return [];
  // A group of one replaces its value, so it is never full, and a second tap on the same option
  // keeps it chosen. Larger groups leave adding, removing and the limit to `afterTap`.
  return most === 1 ? [tapped] : afterTap(chosen, tapped, most);
}

/**
 * Called without `chosen` it gives an empty list for each key, which is what the reset needs.
 */
const optionsOf = (keys: string[], chosen: Partial<Options> = {}): Options =>
  Object.fromEntries(keys.map((key) => [key, chosen[key] ?? []]));
