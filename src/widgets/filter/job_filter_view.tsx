import { Drawer } from "@base-ui/react/drawer";
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { itemsOf } from "@/controller/dictionary_controller";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { CloseButton } from "../icon_button";
import { SheetPanel } from "../sheets/base_bottom_widget";
import { quietLook, VelmoraLongButton } from "../velmora_long_button";
import { type FilterField, isChosen, type SingleChoice, singleChoices } from "./filter_choices";
import { FilterGroup, FilterTile } from "./filter_group";
import { IndustryGroup } from "./industry_group";

export const JobFilterDialog = {
  /** The filter of the post lists; `sideline` 1 is a part-time one. Null unless it is confirmed. */
  show: (filter: PostFilterSelectModel | null, { sideline = 0 } = {}) =>
    showFilter(filter, [
      ...(sideline === 1 ? (["settlementMethod"] as const) : []),
      "salary",
      "industryList",
      "experience",
      "scale",
      "financeStage",
      "education",
    ]),
};

/** A filter of any groups, in the order in which they are shown. */
export const showFilter = (filter: PostFilterSelectModel | null, groups: FilterField[]) =>
  navigator.openSheet<PostFilterSelectModel>(
    <JobFilterView filter={filter ?? new PostFilterSelectModel()} groups={groups} />,
  );

/** Works on a copy, which is handed back on "确定" and forgotten otherwise. */
function JobFilterView({ filter: before, groups }: { filter: PostFilterSelectModel; groups: FilterField[] }) {
  const layer = useLayer();
  const [filter, setFilter] = useState(before);
  const change = (changes: Partial<PostFilterSelectModel>) => setFilter((now) => now.with(changes));
  return (
    <SheetPanel height="80dvh">
      <header className="relative flex h-64 shrink-0 items-center justify-center">
        <Drawer.Title className="text-22 font-semibold">{S.current.filter}</Drawer.Title>
        <CloseButton className="absolute right-13" />
      </header>
      <div className="min-h-0 flex-1 scrolls-y px-24">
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
      </div>
      <footer className="flex h-84 shrink-0 items-center gap-9 border-t-[0.5px] border-line px-24">
        <VelmoraLongButton title="重置" className="w-90!" {...quietLook} onPressed={() => setFilter(filter.clear())} />
        <VelmoraLongButton title={S.current.confirm} className="flex-1" onPressed={() => layer.close(filter)} />
      </footer>
    </SheetPanel>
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
