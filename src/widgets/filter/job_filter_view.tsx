import { observer } from "mobx-react-lite";
import { useState } from "react";
import { itemsOf } from "@/controller/dictionary_controller";
import { useLayer } from "@/core/navigator_view";
import type { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { countOf, type FilterField, isChosen, type SingleChoice, singleChoices } from "./filter_choices";
import { FilterGroup, FilterTile } from "./filter_group";
import { FilterSheet } from "./filter_sheet";
import { IndustryGroup } from "./industry_group";

/** Works on a copy, which is handed back on "确定" and forgotten otherwise. */
export function JobFilterView({ filter: before, groups }: { filter: PostFilterSelectModel; groups: FilterField[] }) {
  const layer = useLayer();
  const [filter, setFilter] = useState(before);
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
          <SingleGroup key={group} group={group} filter={filter} onChange={change} />
        ),
      )}
    </FilterSheet>
  );
}

interface SingleProps {
  group: SingleChoice;
  filter: PostFilterSelectModel;
  onChange: (changes: Partial<PostFilterSelectModel>) => void;
}

const SingleGroup = observer(({ group, filter, onChange }: SingleProps) => {
  const { title, dictionary } = singleChoices[group];
  const items = itemsOf(dictionary);
  return (
    <FilterGroup title={title}>
      {items.map((item) => (
        <FilterTile
          key={item.code}
          text={item.name}
          isChosen={isChosen(item, filter[group])}
          onTap={() => onChange({ [group]: item })}
        />
      ))}
    </FilterGroup>
  );
});
