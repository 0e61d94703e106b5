/*
 * Draws the tabs of the recruiter's posts, with a button below for publishing a new one. The tab
 * titles and the lists come from the same array in the logic, so titles and pages can't get out of
 * step. Taps on a card go back to the logic, which opens the post's page or resumes the post.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ExposureButton } from "../exposure_button";
import { PublishPostItemWidget } from "./publish_post_item";
import { PublishPostListLogic } from "./publish_post_list_logic";

export const PublishPostListPage = observer(() => {
  // The chosen tab lives in the logic, not here, so that the logic can turn back to the first one
  // after a post was published.
  const logic = useLogic(PublishPostListLogic);
  return (
    <Page
      title="岗位管理"
      isGrey
      appBar={{ actions: <ExposureButton /> }}
      scrolls={false}
      footer={<VelmoraLongButton title="发布新职位" onPressed={logic.toPublishPostAdd} />}
    >
      <Tabs index={logic.index} onChanged={setter(logic, "index")}>
        <TabRow
          titles={logic.tabs.map(({ title }) => title)}
          look="red"
          isStretched
          className="*:not-data-active:text-ink-soft"
        />
        <TabPages swipes>
          {logic.tabs.map(({ title, posts }) => (
            <PagedListView key={title} list={posts}>
              {(post) => (
                <div className="px-12 pb-10">
                  <PublishPostItemWidget
                    post={post}
                    onTap={() => logic.toPublishPostInfo(post)}
                    onReopen={() => void logic.reopen.run(post)}
                  />
                </div>
              )}
            </PagedListView>
          ))}
        </TabPages>
      </Tabs>
    </Page>
  );
});

/**
 * Uses the binding of navigator_hooks, while the binding file exports the same name by way of
 * core/layer.
 */
export const PublishPostListBinding = binding(PublishPostListPage, PublishPostListLogic);
