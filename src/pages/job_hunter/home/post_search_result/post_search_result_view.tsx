/*
 * Draws the search results: a search bar with the city in front, two tabs, and a list under each.
 * The parts look up the same PostSearchResultLogic, so no props are passed for the chosen tab, the
 * filter or the rows. Typing goes to the suggestions, which cover the tabs while there are some;
 * submitting, or choosing one, runs the logic's search. The lists follow from there, and a tap on
 * a row opens its detail page.
 */
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { CompanyListWidget } from "@/widgets/list_items";
import { NoDataType, NoDataWidget } from "@/widgets/no_data_widget";
import { OtherWork } from "@/widgets/other_work";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { SuggestionList } from "../job_company_search/suggestion_list";
import { PostSearchResultLogic } from "./post_search_result_logic";

export const PostSearchResultPage = observer(() => {
  const logic = useLogic(PostSearchResultLogic);
  // Taking search out of the logic is fine, because mobx has bound it to its object. The header
  // listens for blur because in React that event bubbles up from the field inside it. The
  // suggestions lie over the tabs instead of replacing them, so the lists beneath stay mounted
  // with their scroll position.
  const { suggestions, search } = logic;
  return (
    <Page title={S.current.job_search} appBar={{ bgColor: "white" }} isGrey scrolls={false}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: whoever has left the field wants to see the results */}
      <header className="shrink-0 bg-white px-16 pt-6" onBlur={suggestions.leave}>
        <VelmoraSearchBar
          hintText={S.current.search_job_company}
          leading={<City />}
          value={suggestions.text}
          onChange={suggestions.getSearchList}
          onSubmitted={search}
        />
      </header>
      <div className="relative flex min-h-0 flex-1 flex-col">
        <Tabs index={logic.tabIndex} onChanged={setter(logic, "tabIndex")}>
          <Titles />
          <Results />
        </Tabs>
        {suggestions.searchList.length > 0 && (
          <div className="absolute inset-0 z-10 scrolls-y bg-white px-16 pt-8">
            <SuggestionList suggestions={suggestions} onSearch={search} />
          </div>
        )}
      </div>
    </Page>
  );
});

/**
 * Shows the last of the chosen areas, the same one whose id is sent with the search, so the label
 * and the results agree. Without an area the name is left blank and the button still opens the
 * city list. The invisible before layer makes the button easier to hit than its small text would
 * be.
 */
const City = observer(() => (
  <button
    type="button"
    className="relative flex items-center gap-4 text-ink-faint before:absolute before:-inset-x-14 before:-inset-y-10"
    onClick={useLogic(PostSearchResultLogic).jumpToCityList}
  >
    <span className="max-w-80 truncate">{find(ProfileController).homeSelectArea.at(-1)?.name}</span>
    <VelmoraImage source="assets/images/arrow_down.svg" width={10} height={10} />
    <span className="mr-10 ml-4 h-14 w-px bg-line" />
  </button>
));

/**
 * The filter button is there for the first tab only, since the company search takes a keyword and
 * no filter. Its colour and aria-pressed follow isSifted, which counts the choices that matter, so
 * a filter holding nothing but 不限 looks the same as none.
 */
const Titles = observer(() => {
  const logic = useLogic(PostSearchResultLogic);
  return (
    <div className="flex h-44 shrink-0 items-center bg-white px-16">
      <TabRow titles={logic.tabs} className="-ml-12" />
      {logic.tabIndex === 0 && (
        <button
          type="button"
          className={`relative ml-auto h-24 rounded-4 px-12 text-12 before:absolute before:-inset-10 ${logic.isSifted ? "bg-brand/10 text-brand" : "bg-ground text-ink-soft"}`}
          aria-pressed={logic.isSifted}
          onClick={logic.showFilter}
        >
          {logic.filterTitle}
          <VelmoraImage
            source="assets/images/small_triangle.svg"
            width={6}
            height={6}
            className="absolute! right-3 bottom-3"
          />
        </button>
      )}
    </div>
  );
});

/**
 * Both lists have refreshOnStart off, because the logic loads them itself when a keyword comes in
 * or a tab is chosen; otherwise the same search could go out twice. sift is wrapped in an arrow so
 * that nothing the list view may pass along is taken for a filter, and the default empty one is
 * used.
 */
const Results = observer(() => {
  const { postList, companyList, jumpPostDetail, jumpCompanyDetail, sift } = useLogic(PostSearchResultLogic);
  return (
    <TabPages>
      <PagedListView
        list={postList}
        refreshOnStart={false}
        emptyWidget={<Nothing title="暂无合适岗位" />}
        onClearFilter={() => sift()}
      >
        {(post, at) => (
          <>
            <OtherWork list={postList} at={at}>
              以下还有相近职位
            </OtherWork>
            <div className="px-12 pt-14">
              <RecruitmentItem post={post} onTap={() => jumpPostDetail(post)} />
            </div>
          </>
        )}
      </PagedListView>
      <PagedListView
        list={companyList}
        refreshOnStart={false}
        emptyWidget={<Nothing title="暂无合适公司" />}
        className={companyList.state === "ready" ? "bg-white" : ""}
      >
        {(company) => (
          <div className="px-16">
            <CompanyListWidget company={company} onTap={() => jumpCompanyDetail(company)} />
          </div>
        )}
      </PagedListView>
    </TabPages>
  );
});

/**
 * Fills the nearest positioned box around it, so it takes up no room in the flow of the list.
 */
const Nothing = ({ title }: { title: string }) => (
  <div className="absolute inset-0">
    <NoDataWidget title={title} type={NoDataType.NO_SEAERCH_DATA} />
  </div>
);

/**
 * Joins the page with the logic that useLogic finds for it and its parts.
 */
export const PostSearchResultBinding = binding(PostSearchResultPage, PostSearchResultLogic);
