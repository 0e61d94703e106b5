/*
 * Shows the company's videos as rows that can be swiped to delete, with a button in the bar that
 * leads to the editor. The row says how the review stands: a badge while the video waits, the
 * reason and a link for another upload once it is refused, and the bare still for other statuses.
 * Deleting asks for confirmation and then runs the controller's task with that row's video. Adding
 * and uploading again both open the same editor page.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ReviewStatus } from "@/shared/codes";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { SwipeRow } from "@/widgets/swipe_row";
import { BarButton } from "@/widgets/velmora_app_bar";
import { VIDEOS } from "./album_logic";
import { JMEditCompanyVideoListController } from "./video_list_logic";
import { VideoStill } from "./video_still";

export const JMEditCompanyVideoListView = observer(() => {
  // The handlers can be taken off the controller like this because it binds its methods to itself.
  const { videoList, deleteVideo, toEditor } = useLogic(JMEditCompanyVideoListController);
  const header = (
    <div className="px-24 pb-16">
      <Heading title="公司视频" note={VIDEOS.note} />
    </div>
  );
  // Page is told not to scroll, and the header is handed to the list instead of standing above it.
  return (
    <Page scrolls={false} appBar={{ actions: <BarButton title="添加" onTap={toEditor} /> }}>
      <PagedListView list={videoList} header={header}>
        {(video) => (
          <SwipeRow
            actions={[{ title: "删除", question: "确定删除该视频吗？", onTap: () => void deleteVideo.run(video) }]}
            className="px-24"
          >
            <div className="flex h-120 items-center gap-16 border-b-[0.5px] border-line">
              <VideoStill url={video.fileUrl} className="h-79 w-123" />
              <div className="flex min-w-0 flex-1 flex-col items-end gap-10">
                {video.status === ReviewStatus.waits && (
                  <span className="rounded-4 bg-[#F5A623]/13 px-8 py-2 text-14 text-[#F5A623]">审核中</span>
                )}
                {video.status === ReviewStatus.refused && (
                  <>
                    <span className="line-clamp-2 text-right text-13 text-ink-faint">
                      审核失败：{video.failReasonType}
                    </span>
                    <button
                      type="button"
                      className="relative text-12 text-brand before:absolute before:-inset-12"
                      onClick={toEditor}
                    >
                      重新上传
                    </button>
                  </>
                )}
              </div>
            </div>
          </SwipeRow>
        )}
      </PagedListView>
    </Page>
  );
});

export const JMEditCompanyVideoListBinding = binding(JMEditCompanyVideoListView, JMEditCompanyVideoListController);
