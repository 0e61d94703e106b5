/*
 * Shows the search field and, below it, either hints on what to search by or the companies found.
 * With a blank keyword the hints stand alone; a search without results shows them again, with the
 * way to hide through a work experience. The footer with the choice and the shield button appears
 * only when there are rows to choose from.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { outlinedLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { AddShieldCompanyLogic } from "./add_shield_company_logic";
import { CompanyChoiceBar, CompanyChoiceRow } from "./company_rows";

export const AddShieldCompanyPage = observer(() => {
  // The footer names foundBy and not keyword, so its title doesn't change while the user is still
  // typing. search is passed on bare, which autoBind allows.
  const { keyword, foundBy, search, searchList, choice, submit } = useLogic(AddShieldCompanyLogic);
  return (
    <Page
      title="添加屏蔽公司"
      scrolls={false}
      footer={
        searchList.rows.length > 0 && (
          <CompanyChoiceBar title={`全选所有【${foundBy}】相关的公司`} choice={choice}>
            <VelmoraLongButton title="屏蔽所选公司" onPressed={submit.run} />
          </CompanyChoiceBar>
        )
      }
    >
      <div className="shrink-0 border-b-[0.5px] border-line px-16 pt-6 pb-12">
        <VelmoraSearchBar autoFocus hintText="请输入搜索关键字" value={keyword} onChange={search} />
      </div>
      {keyword.trim() ? (
        <PagedListView list={searchList} canRefresh={false} emptyWidget={<NotFound />} className="px-24">
          {(company) => <CompanyChoiceRow company={company} choice={choice} />}
        </PagedListView>
      ) : (
        <div className="px-24">
          <Ways />
        </div>
      )}
    </Page>
  );
});

/** What a company can be found by. */
const Ways = ({ isLost = false }) => (
  <div className="py-20 text-13 leading-28 text-ink-soft">
    <p className="text-15 font-bold text-ink">{isLost && "没有找到相关公司，请"}通过以下方式搜索公司</p>
    <p>公司全称：如“{EnvConfig.current.defaultDistrict.name}汐岚科技有限公司”</p>
    <p>公司简称：如“汐岚招聘”</p>
    <p>企业邮箱后缀：如“xilan.com”</p>
  </div>
);

/**
 * Given to the list as its empty state and takes the logic itself through useLogic, so the page
 * needn't pass hideByWork down.
 */
const NotFound = observer(() => {
  const { hideByWork } = useLogic(AddShieldCompanyLogic);
  return (
    <>
      <Ways isLost />
      <div className="border-t-[0.5px] border-line py-20 text-13 leading-22 text-ink-soft">
        <p className="mb-6 text-15 font-bold text-ink">公司还没有入驻？</p>
        <p>在工作经历里填写这家公司，并打开“对这家公司隐藏我的信息”：以后它入驻了，多半也看不到您。</p>
        <VelmoraLongButton title="去工作经历中隐藏" {...outlinedLook} className="mt-16" onPressed={hideByWork.run} />
      </div>
    </>
  );
});

/**
 * Page and NotFound both ask for this logic class, so it must be the one bound here.
 */
export const AddShieldCompanyBinding = binding(AddShieldCompanyPage, AddShieldCompanyLogic);
