/*
 * Shows a short row of industry tiles and a link to the full list. The parent owns the choice and
 * gets each new one through `onChange`; the group itself only remembers which industries stand
 * first. That order is taken from the choice at the first draw and again after the picker, so
 * tiles keep their places while they are tapped.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { S } from "@/common/l10n";
import { CommonDataService } from "@/controller/common_data_service";
import { find, navigator } from "@/core/navigator";
import type { BusinessModel } from "@/model/business_model";
import { VelmoraToast } from "../velmora_toast";
import { fromPicker, industryTiles, isTileChosen, tapIndustry } from "./filter_choices";
import { FilterGroup, FilterTile } from "./filter_group";

interface Props {
  chosen: BusinessModel[];
  onChange: (chosen: BusinessModel[]) => void;
}

export const IndustryGroup = observer(({ chosen, onChange }: Props) => {
  /** What stands first: a tap on a tile moves none. */
  const [first, setFirst] = useState(chosen);
  const tap = (tile: BusinessModel) => {
    // Null means that three are already chosen and the tile is not among them; an empty list is a
    // valid result and is passed on.
    const after = tapIndustry(tile, chosen);
    if (after) onChange(after);
    else VelmoraToast.show("行业只能选择3个");
  };
  const onTapBusinessSayMore = async () => {
    const lastSelectBusiness = chosen.map(({ code }) => code).join(",");
    const picked = await navigator.open("/jobhunter/business_list", { lastSelectBusiness });
    // Coming back with nothing leaves the choice alone, whereas an empty list passes this check
    // and clears it.
    if (!picked) return;
    // A picked industry may lie outside the recommended ones, so the order is renewed here to give
    // it a tile.
    setFirst(fromPicker(picked));
    onChange(fromPicker(picked));
  };
  return (
    <FilterGroup
      title={S.current.job_area}
      note="（根据期望为您推荐）"
      link={
        <button type="button" className="-my-10 py-10 text-12 text-ink-faint" onClick={onTapBusinessSayMore}>
          {S.current.say_more}
        </button>
      }
    >
      {industryTiles(find(CommonDataService).industries, first).map((tile) => (
        <FilterTile key={tile.code} text={tile.name} isChosen={isTileChosen(tile, chosen)} onTap={() => tap(tile)} />
      ))}
    </FilterGroup>
  );
});
