/*
 * Holds the filter while its sheet is open and draws one group for each field asked for. Every tap
 * goes through `change` into the state, which feeds both the lit tiles and the number on the
 * button; confirming closes the layer with that state as its result.
 */
import { useState } from "react";
import { useLayer } from "@/core/navigator_hooks";
import type { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { countOf, type FilterField } from "./filter_choices";
import { FilterSheet } from "./filter_sheet";
import { IndustryGroup } from "./industry_group";
import { SingleGroup } from "./single_group";

/** Works on a copy, which is handed back on "确定" and forgotten otherwise. */
export function JobFilterView({ filter: before, groups }: { filter: PostFilterSelectModel; groups: FilterField[] }) {
  const layer = useLayer();
  // The given filter is read at the first draw only; a later change of the prop does not reach an
  // open sheet.
  const [filter, setFilter] = useState(before);
  // Building on `now` instead of the drawn `filter` lets two changes before the next draw both
  // count.
  const change = (changes: Partial<PostFilterSelectModel>) => setFilter((now) => now.with(changes));
  return (
    <FilterSheet
      count={countOf(filter, groups)}
      onReset={() => setFilter(filter.clear())}
      onConfirm={() => layer.close(filter)}
    >
      {groups.map((group) =>
        group === "industryList" ? (
          <IndustryGroup
            key={group}
            chosen={filter.industryList}
            onChange={(industryList) => change({ industryList })}
          />
        ) : (
          <SingleGroup
            key={group}
            group={group}
            chosen={filter[group]}
            onChoose={(item) => change({ [group]: item })}
          />
        ),
      )}
    </FilterSheet>
  );
}
