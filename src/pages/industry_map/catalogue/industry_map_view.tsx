/*
 * Shows the industries under their categories, with a search bar above two columns that follow
 * each other. Text typed in the bar goes to the controller, which moves the choice to the first
 * category with a match. A tap on a category also goes there and scrolls the sections through the
 * shared ref, while scrolling the sections reports back and moves the chosen category. The
 * components hold no state of their own and read it from the controller.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { BusinessModel } from "@/model/business_model";
import { SearchResultModel } from "@/model/search_result_model";
import { GroupGridView } from "@/widgets/group_grid_view";
import { CategoryColumns } from "@/widgets/groups/category_columns";
import { LoadedView } from "@/widgets/loaded_view";
import { EmptyList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { Marked } from "@/widgets/search_hits";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { IndustryMapController } from "./industry_map_controller";

/**
 * The page itself does not scroll, because the controller reads and sets the scroll place of the
 * sections' own element. An answer without categories shows the empty list instead of two bare
 * columns.
 */
export const IndustryMapView = observer(() => {
  const { categories, searchText, onTapSearch } = useLogic(IndustryMapController);
  return (
    <Page title="行业图谱" scrolls={false}>
      <div className="shrink-0 border-b-[0.5px] border-line px-24 pt-20 pb-15">
        <VelmoraSearchBar hintText="搜索行业" value={searchText} onChange={onTapSearch} />
      </div>
      <LoadedView of={categories}>
        {(categories) => (categories.length > 0 ? <Catalogue categories={categories} /> : <EmptyList />)}
      </LoadedView>
    </Page>
  );
});

interface CatalogueProps {
  categories: readonly BusinessModel[];
}

/**
 * foundIndex is below 0 only for a text that matches no industry; an empty text gives 0, so the
 * notice stays away. The columns remain under the notice with the choice as it was.
 */
const Catalogue = observer(({ categories }: CatalogueProps) => {
  const { foundIndex, selectedIndex, switchBusinessSort } = useLogic(IndustryMapController);
  return (
    <>
      {foundIndex < 0 && (
        <p role="status" className="shrink-0 border-b-[0.5px] border-line py-12 text-center text-13 text-ink-soft">
          没有找到相关行业，换个词试试吧
        </p>
      )}
      <CategoryColumns categories={categories} index={selectedIndex} onChanged={switchBusinessSort} margin={24}>
        <Industries categories={categories} />
      </CategoryColumns>
    </>
  );
});

/**
 * A smooth scroll that follows a choice also fires onScroll, and rightScroll ignores it until
 * takeOver has run. Without the touch and wheel handlers the chosen category would stay fixed
 * while the user scrolls by hand.
 */
const Industries = observer(({ categories }: CatalogueProps) => {
  const { sections, searchText, rightScroll, takeOver, jumpToIndustryMapDetail } = useLogic(IndustryMapController);
  return (
    <GroupGridView
      ref={sections}
      onScroll={rightScroll}
      onTouchMove={takeOver}
      onWheel={takeOver}
      className="relative min-w-0 flex-1 px-16 pb-[calc(10*var(--spacing)+env(safe-area-inset-bottom,0px))]"
      gridDelegate={{ columns: 2, spacing: 16, aspectRatio: 93.5 / 31 }}
      sectionCount={categories.length}
      headerOfSection={(section) => (
        <h2 className="h-53 truncate text-20 leading-[calc(53*var(--spacing))] font-semibold">
          {categories[section]!.name}
        </h2>
      )}
      itemCountOfSection={(section) => categories[section]!.subList?.length ?? 0}
      itemBuilder={({ section, index }) => {
        // The assertions hold because the counts above come from the same arrays: a category
        // without a subList counts 0 items, so none is built for it.
        const industry = categories[section]!.subList![index]!;
        return (
          <button
            type="button"
            className="truncate rounded-4 bg-ground px-4 text-11"
            onClick={() => jumpToIndustryMapDetail(industry)}
          >
            <Marked hit={SearchResultModel.from(industry, searchText, industry.name ?? "")} />
          </button>
        );
      }}
    />
  );
});

export const IndustryMapBinding = binding(IndustryMapView, IndustryMapController);
