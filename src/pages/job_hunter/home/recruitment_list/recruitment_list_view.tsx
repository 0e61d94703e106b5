/*
 * Puts the header and the feeds into one `Tabs`, whose index is the logic's `currentJobExpIndex`,
 * so tapping a title and swiping a page write to the same setter. Below the header stand the
 * feeds, a notice if there are no expectations, or the placeholder while things load.
 */
import { observer } from "mobx-react-lite";
import { S } from "@/common/l10n";
import { useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { LoadedView } from "@/widgets/loaded_view";
import { ListNotice } from "@/widgets/no_data_widget";
import { ComingPosts } from "@/widgets/posts/coming_posts";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { TabPages, Tabs } from "@/widgets/tabs/tabs";
import { RecruitmentListHeader } from "./recruitment_list_header";
import { RecruitmentListLogic } from "./recruitment_list_logic";
import { RecruitmentListWidget } from "./recruitment_list_widget";

/** The job seeker's first tab. */
export const RecruitmentListPage = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  return (
    <SystemStateBar color={SystemColor.white}>
      <div className="flex h-full flex-col bg-ground">
        <Tabs index={logic.currentJobExpIndex} onChanged={setter(logic, "currentJobExpIndex")}>
          <RecruitmentListHeader />
          <div className="relative flex min-h-0 flex-1 flex-col">
            <Feeds />
          </div>
        </Tabs>
      </div>
    </SystemStateBar>
  );
});

const Feeds = observer(() => {
  const { expectations, feeds, jumpToJobExpManager } = useLogic(RecruitmentListLogic);
  // A failed load doesn't count as loading, so the placeholder doesn't cover what `LoadedView`
  // shows then.
  const isLoading = expectations.value === null && expectations.state !== "failed";
  // `every` is true for an empty array, so without the length check the placeholder would lie over
  // the notice for no expectations. Feeds not yet opened are idle and count as waiting; one feed
  // in another state, say with its posts loaded, ends this.
  const areLoading =
    feeds.length > 0 && feeds.every(({ posts }) => posts.state === "idle" || posts.state === "loading");
  return (
    <>
      <LoadedView of={expectations} waiting={false}>
        {() =>
          feeds.length > 0 ? (
            <TabPages swipes>
              {feeds.map((feed) => (
                <RecruitmentListWidget key={feed.expectation.id} feed={feed} />
              ))}
            </TabPages>
          ) : (
            <ListNotice
              title={S.current.add_job_expect_tips}
              button={S.current.add_job_expect}
              onTap={jumpToJobExpManager}
            />
          )
        }
      </LoadedView>
      {/* One and the same while the expectations and then their first posts are on their way. */}
      {(isLoading || areLoading) && <ComingPosts />}
    </>
  );
});
