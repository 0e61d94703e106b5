import { Tabs } from "@base-ui/react/tabs";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import type { AreaModel } from "@/model/area_model";
import { ChosenChips } from "@/widgets/chosen_chips";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { CityListLogic } from "./city_list_logic";

export const CityListPage = () => (
  <Page title="位置选择" scrolls={false} footer={<Chosen />}>
    <Levels />
  </Page>
);

const Levels = observer(() => {
  const logic = useLogic(CityListLogic);
  return (
    <Tabs.Root
      orientation="vertical"
      value={logic.currentIndex}
      onValueChange={setter(logic, "currentIndex")}
      className="flex min-h-0 flex-1"
    >
      <Tabs.List className="shrink-0 border-r-[0.5px] border-line">
        {logic.levelTitles.map((title, level) => (
          <Tabs.Tab
            key={title}
            value={level}
            className="block h-54 w-full min-w-80 px-10 text-14 presses-row data-active:text-brand"
          >
            {title}
          </Tabs.Tab>
        ))}
      </Tabs.List>
      <Tabs.Panel value={logic.currentIndex} className="flex min-w-0 flex-1 flex-col outline-none">
        <Places />
      </Tabs.Panel>
    </Tabs.Root>
  );
});

const Places = observer(() => {
  const { currentIndex, settledGroup, streets, villages } = useLogic(CityListLogic);
  if (currentIndex < 2) {
    return (
      <div className="px-16">
        <Group group={settledGroup} />
      </div>
    );
  }
  return (
    <PagedListView key={currentIndex} list={currentIndex === 2 ? streets : villages} className="px-16">
      {(group) => <Group group={group} />}
    </PagedListView>
  );
});

/** Places under their initial letter. */
const Group = observer(({ group: { py, subList } }: { group: AreaModel }) => {
  const logic = useLogic(CityListLogic);
  const chosen = logic.selectDatas[logic.currentIndex];
  return (
    <section className="pt-16">
      {py && <h2 className="pb-10 text-20">{py}</h2>}
      <div className="flex flex-wrap gap-16">
        {subList?.map((place) => (
          <button
            key={place.id}
            type="button"
            aria-pressed={place.id === chosen?.id}
            className="h-32 min-w-92 rounded-4 bg-ground px-8 text-11 aria-pressed:bg-brand/10 aria-pressed:text-brand"
            onClick={() => logic.selectRightModel(place)}
          >
            {place.name}
          </button>
        ))}
      </div>
    </section>
  );
});

const Chosen = observer(() => {
  const logic = useLogic(CityListLogic);
  const remove = [undefined, undefined, logic.deleteSelectStreet, logic.deleteSelectVillage];
  return (
    <div className="h-100 border-t-[0.5px] border-line px-16">
      <div className="flex h-50 items-center gap-12">
        <span className="shrink-0 text-14">已选</span>
        <ChosenChips choices={logic.selectDatas.map(({ name }, level) => ({ name, onRemove: remove[level] }))} />
      </div>
      <div className="flex gap-12">
        <VelmoraLongButton title="清除" className="flex-1" {...quietLook} onPressed={logic.clearSelectData} />
        <VelmoraLongButton title="确定" className="flex-3" onPressed={logic.saveSelectDatas} />
      </div>
    </div>
  );
});

export const CityListBinding = binding(CityListPage, CityListLogic);
