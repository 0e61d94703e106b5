/*
 * Draws the items of one dictionary as tiles and reports the tapped one to its parent, which keeps
 * the choice. While the dictionary has no items, `FilterGroup` shows its spinner instead.
 */
import { observer } from "mobx-react-lite";
import { itemsOf } from "@/common/dictionary_controller";
import type { DefaultModel } from "@/model/default_model";
import { isChosen, type SingleChoice, singleChoices } from "./filter_choices";
import { FilterGroup, FilterTile } from "./filter_group";

interface Props {
  group: SingleChoice;
  chosen: DefaultModel | null;
  onChoose: (item: DefaultModel) => void;
}

/**
 * A tap on 不限 reports that item like any other; `countOf` later leaves it out by its name.
 */
export const SingleGroup = observer(({ group, chosen, onChoose }: Props) => (
  <FilterGroup title={singleChoices[group].title}>
    {itemsOf(singleChoices[group].dictionary).map((item) => (
      <FilterTile key={item.code} text={item.name} isChosen={isChosen(item, chosen)} onTap={() => onChoose(item)} />
    ))}
  </FilterGroup>
));
