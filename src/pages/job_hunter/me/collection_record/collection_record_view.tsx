/*
 * Shows the collected posts and companies on two tabs. Each tab reads its own `PagedList` from the
 * logic, which also adds and drops rows while the page is open, so the view only draws rows and
 * passes taps on to the detail pages.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { CompanyListWidget } from "@/widgets/list_items";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { CollectionRecordLogic } from "./collection_record_logic";

/**
 * Titles and tab pages pair up by their order: posts first, companies second. A change to one
 * order needs the same change in the other. A company without a `corporationId` is opened with 0
 * as its id, along with the row itself.
 */
export const CollectionRecordPage = observer(() => {
  const { posts, companies } = useLogic(CollectionRecordLogic);
  return (
    <Page title="我的收藏" isGrey appBar={{ bgColor: "white" }} scrolls={false}>
      <Tabs>
        <TabRow titles={["职位", "公司"]} isStretched hasBar className="bg-white" />
        <TabPages swipes>
          <PagedListView list={posts}>
            {(post) => (
              <div className="px-12 pt-12">
                <RecruitmentItem post={post} onTap={() => void AppNavigator.toPostDetail(post)} />
              </div>
            )}
          </PagedListView>
          <PagedListView list={companies}>
            {(company) => (
              <div className="bg-white px-24">
                <CompanyListWidget
                  company={company}
                  onTap={() => void AppNavigator.toCompanyDetail(company.corporationId ?? 0, company)}
                />
              </div>
            )}
          </PagedListView>
        </TabPages>
      </Tabs>
    </Page>
  );
});

export const CollectionRecordBinding = binding(CollectionRecordPage, CollectionRecordLogic);
