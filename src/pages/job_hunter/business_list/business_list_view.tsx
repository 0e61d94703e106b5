import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { useLogic } from "@/core/navigator_view";
import type { BusinessModel } from "@/model/business_model";
import { EmptyList, FailedList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { VelmoraExpansionTile } from "@/widgets/velmora_expansion_tile";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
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
              className="h-32 max-w-full truncate rounded-4 border border-ground bg-ground px-12 text-12 active:opacity-70 aria-pressed:border-brand aria-pressed:bg-brand/10 aria-pressed:text-brand"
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
      <Fold isOpen={isAny} from="grid-rows-[0fr]" to="grid-rows-[1fr]">
        <div className="flex h-42 items-start gap-12">
          <span className="shrink-0 text-14 leading-30">已选</span>
          {/* The newest choice comes to sight. */}
          <div ref={(row) => row?.scrollTo({ left: row.scrollWidth })} className="flex gap-8 scrolls-x">
            {chosen.map((business) => (
              <button
                key={`${business.code}${business.name}`}
                type="button"
                aria-label={`取消${business.name}`}
                className="flex h-30 shrink-0 items-center gap-6 rounded-15 bg-brand/10 px-12 text-12 text-brand active:opacity-70"
                onClick={() => removeSelBusiness(business)}
              >
                {business.name}
                <VelmoraImage source="assets/images/remove.svg" width={8} height={8} color="#F42F2F" />
              </button>
            ))}
          </div>
        </div>
      </Fold>
      <div className="flex">
        <Fold isOpen={isAny} from="grid-cols-[0fr]" to="grid-cols-[1fr]">
          <div className="w-102 pr-12">
            <VelmoraLongButton
              title="清除"
              useGradient={false}
              bgColor="#F1F1F1"
              textColor="#666666"
              onPressed={clearAllSelBusiness}
            />
          </div>
        </Fold>
        <VelmoraLongButton title="确定" className="min-w-0 flex-1" onPressed={submit} />
      </div>
    </div>
  );
});

/** Slides open and closed, so that nothing beside it jumps under the thumb. */
const Fold = ({ isOpen, from, to, children }: { isOpen: boolean; from: string; to: string; children: ReactNode }) => (
  <div
    className={`grid transition-[grid-template,opacity] duration-200 ease-out ${isOpen ? to : `${from} opacity-0`}`}
    inert={!isOpen}
  >
    <div className="min-h-0 min-w-0 overflow-hidden">{children}</div>
  </div>
);
