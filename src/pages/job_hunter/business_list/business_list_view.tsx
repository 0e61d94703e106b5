import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import type { BusinessModel } from "@/model/business_model";
import { ChosenChips } from "@/widgets/chosen_chips";
import { Fold } from "@/widgets/fold";
import { EmptyList, FailedList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { VelmoraExpansionTile } from "@/widgets/velmora_expansion_tile";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { BusinessListLogic } from "./business_list_logic";

export const BusinessListPage = observer(() => {
  const { businessList, title, maxSelectNum, getBusinessList } = useLogic(BusinessListLogic);
  return (
    <Page footer={<Chosen />} className="px-24">
      <h1 className="pt-10 text-24 font-semibold">{title}</h1>
      <p className="pt-6 pb-12 text-13 text-ink-faint">请选择行业，最多{maxSelectNum}个</p>
      {businessList.rows.map((category, index) => (
        <Category key={index} category={category} isFirst={index === 0} />
      ))}
      {businessList.state === "empty" && <EmptyList />}
      {businessList.state === "failed" && <FailedList message={businessList.message} onRetry={getBusinessList} />}
    </Page>
  );
});

const Category = observer(({ category, isFirst }: { category: BusinessModel; isFirst: boolean }) => {
  const { chosenCount, isChosen, selectBusiness } = useLogic(BusinessListLogic);
  const count = chosenCount(category);
  return (
    <section className="border-b-[0.5px] border-line">
      <VelmoraExpansionTile
        title={category.name}
        initiallyExpanded={isFirst}
        trailing={
          count > 0 && (
            <span className="flex size-18 shrink-0 items-center justify-center rounded-full bg-brand text-11 text-white">
              {count}
            </span>
          )
        }
      >
        <div className="flex flex-wrap gap-10 pt-4 pb-18">
          {category.subList?.map((business, index) => (
            <button
              key={index}
              type="button"
              aria-pressed={isChosen(business)}
              className="h-32 max-w-full truncate rounded-4 border border-ground bg-ground px-12 text-12 aria-pressed:border-brand aria-pressed:bg-brand/10 aria-pressed:text-brand"
              onClick={() => selectBusiness(business)}
            >
              {business.name}
            </button>
          ))}
        </div>
      </VelmoraExpansionTile>
    </section>
  );
});

const Chosen = observer(() => {
  const { chosen, removeSelBusiness, clearAllSelBusiness, submit } = useLogic(BusinessListLogic);
  const isAny = chosen.length > 0;
  return (
    <div className="border-t-[0.5px] border-line px-24 py-12">
      <Fold isOpen={isAny}>
        <div className="flex h-42 items-start gap-12">
          <span className="shrink-0 text-14 leading-30">已选</span>
          <ChosenChips
            choices={chosen.map((business) => ({ name: business.name, onRemove: () => removeSelBusiness(business) }))}
          />
        </div>
      </Fold>
      <div className="flex">
        <Fold isOpen={isAny} isSideways>
          <div className="w-102 pr-12">
            <VelmoraLongButton title="清除" {...quietLook} onPressed={clearAllSelBusiness} />
          </div>
        </Fold>
        <VelmoraLongButton title="确定" className="min-w-0 flex-1" onPressed={submit} />
      </div>
    </div>
  );
});
