/*
 * Shows the posts of one feed as a paged list. The feed supplies the rows, the place check and the
 * filter reset, and each row reports its taps to the page's shared logic. The distance appears
 * under the NEAR sub-tab alone.
 */
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { OtherWork } from "@/widgets/other_work";
import { PagedListView } from "@/widgets/paged_list_view";
import { ComingPosts } from "@/widgets/posts/coming_posts";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import { RecruitmentListLogic } from "./recruitment_list_logic";
import { HomeFilterTabType, type RecruitmentListWidgetLogic } from "./recruitment_list_widget_logic";

/** The posts of one job expectation. */
export const RecruitmentListWidget = observer(({ feed }: { feed: RecruitmentListWidgetLogic }) => {
  // Taps and the dialog go through the page's logic and not the feed, because a post marked as
  // inappropriate may stand in other feeds too, and `updatePosts` there reaches them all.
  const logic = useLogic(RecruitmentListLogic);
  return (
    <>
      <PagedListView
        list={feed.posts}
        rowHeight={120}
        onClearFilter={() => feed.switchFilter()}
        onAsked={feed.askWhere}
        isOutdated={feed.isOutdated}
      >
        {(post, at) => (
          <>
            <OtherWork list={feed.posts} at={at}>
              以下还有相近职位
            </OtherWork>
            <div className="px-12 pt-14">
              <RecruitmentItem
                post={post}
                isHome
                usual={feed.expectation.jobType ?? undefined}
                showDistance={feed.filterType === HomeFilterTabType.NEAR}
                onTap={() => logic.toPostDetail(post)}
                onInappropriate={() => logic.showInappropriateDialog.run(post)}
              />
            </div>
          </>
        )}
      </PagedListView>
      {feed.posts.state === "loading" && <ComingPosts />}
    </>
  );
});
