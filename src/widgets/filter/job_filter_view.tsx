import { Drawer } from "@base-ui/react/drawer";
import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";
import { type ReactNode, useState } from "react";
import { CommonDataService } from "@/controller/common_data_service";
import { DictionaryController } from "@/controller/dictionary_controller";
import type { Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { useLayer, useLogic } from "@/core/navigator_view";
import { S } from "@/generated/l10n";
import type { BusinessModel, BusinessModelSub } from "@/model/business_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { SheetPanel } from "../sheets/base_bottom_widget";
import { VelmoraImage } from "../velmora_image";
import { VelmoraLongButton } from "../velmora_long_button";
import { VelmoraToast } from "../velmora_toast";
import {
  type FilterGroup,
  fromPicker,
  industryTiles,
  isChosen,
  isTileChosen,
  type SingleChoice,
  singleChoices,
  tapIndustry,
} from "./filter_choices";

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
export const showFilter = (filter: PostFilterSelectModel | null, groups: FilterGroup[]) =>
  navigator.openSheet<PostFilterSelectModel>(
    <JobFilterView filter={filter ?? new PostFilterSelectModel()} groups={groups} />,
  );

/** Works on a copy, which is handed back on "确定" and forgotten otherwise. */
function JobFilterView({ filter: before, groups }: { filter: PostFilterSelectModel; groups: FilterGroup[] }) {
  const layer = useLayer();
  const [filter, setFilter] = useState(before);
  const change = (changes: Partial<PostFilterSelectModel>) => setFilter((now) => now.with(changes));
  return (
    <SheetPanel height="80dvh">
      <header className="relative flex h-64 shrink-0 items-center justify-center">
        <Drawer.Title className="text-22 font-semibold">{S.current.filter}</Drawer.Title>
        <button
          type="button"
          aria-label="关闭"
          className="absolute right-13 flex size-44 items-center justify-center active:opacity-60"
          onClick={() => layer.close()}
        >
          <VelmoraImage source="assets/images/close1.svg" width={22} height={22} />
        </button>
      </header>
      <div className="no-scrollbar min-h-0 flex-1 overflow-y-auto overscroll-contain px-24">
        {groups.map((group) =>
          group === "industryList" ? (
            <Industries
              key={group}
              chosen={filter.industryList}
              onChange={(industryList) => change({ industryList })}
            />
          ) : (
            <Single key={group} group={group} filter={filter} onChange={change} />
          ),
        )}
      </div>
      <footer className="flex h-84 shrink-0 items-center gap-9 border-t-[0.5px] border-line px-24">
        <VelmoraLongButton
          title="重置"
          className="w-90!"
          useGradient={false}
          bgColor="#F1F1F1"
          textColor="#666666"
          onPressed={() => setFilter(filter.clear())}
        />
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

const Single = observer(({ group, filter, onChange }: SingleProps) => {
  const { title, dictionary } = singleChoices[group];
  const items = find(DictionaryController).getDictModelList(dictionary) ?? [];
  return (
    <Group title={title}>
      {items.map((item) => (
        <Tile
          key={item.code}
          text={item.name}
          isChosen={isChosen(item, filter[group])}
          onTap={() => onChange({ [group]: item })}
        />
      ))}
    </Group>
  );
});

/** Brings the industries, which may arrive after the sheet has opened. */
class JobFilterController implements Logic {
  industryList: BusinessModel[] = [];

  constructor() {
    makeAutoObservable(this);
  }

  async onInit() {
    this.industryList = await find(CommonDataService).industryList();
  }
}

interface IndustriesProps {
  chosen: BusinessModel[];
  onChange: (chosen: BusinessModel[]) => void;
}

const Industries = observer(({ chosen, onChange }: IndustriesProps) => {
  const { industryList } = useLogic(JobFilterController);
  const tap = (tile: BusinessModel) => {
    const after = tapIndustry(tile, chosen);
    if (after) onChange(after);
    else VelmoraToast.show("行业只能选择3个");
  };
  const onTapBusinessSayMore = async () => {
    const lastSelectBusiness = chosen.map(({ code }) => code).join(",");
    const picked = await navigator.open<BusinessModelSub[]>("/jobhunter/business_list", { lastSelectBusiness });
    if (Array.isArray(picked)) onChange(fromPicker(picked));
  };
  return (
    <Group
      title={S.current.job_area}
      note="（根据期望为您推荐）"
      link={
        <button type="button" className="-my-10 py-10 text-12 text-ink-faint" onClick={onTapBusinessSayMore}>
          {S.current.say_more}
        </button>
      }
    >
      {industryTiles(industryList, chosen).map((tile) => (
        <Tile key={tile.code} text={tile.name} isChosen={isTileChosen(tile, chosen)} onTap={() => tap(tile)} />
      ))}
    </Group>
  );
});

interface GroupProps {
  title: string;
  note?: string;
  link?: ReactNode;
  children: ReactNode;
}

const Group = ({ title, note, link, children }: GroupProps) => (
  <section className="pb-20">
    <h3 className="flex items-center text-16 font-bold">
      {title}
      {note && <span className="text-12 font-normal text-ink-faint">{note}</span>}
      {link && <span className="ml-auto flex font-normal">{link}</span>}
    </h3>
    <div className="mt-12 flex flex-wrap gap-x-9 gap-y-14">{children}</div>
  </section>
);

const Tile = ({ text, isChosen, onTap }: { text: string | null; isChosen: boolean; onTap: () => void }) => (
  <button
    type="button"
    aria-pressed={isChosen}
    className={`h-32 w-102 truncate rounded-4 border px-4 text-11 ${isChosen ? "border-brand bg-brand/10 text-brand" : "border-ground bg-ground"}`}
    onClick={onTap}
  >
    {text}
  </button>
);
