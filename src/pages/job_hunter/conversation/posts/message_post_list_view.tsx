/*
 * Shows a MessagePostListLogic's posts as a paged list and has them renewed when it is mounted.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { PagedListView } from "@/widgets/paged_list_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import type { MessagePostListLogic } from "./message_post_list_logic";

export const MessagePostList = observer(({ logic }: { logic: MessagePostListLogic }) => {
  const { posts, toPostDetail, showInappropriateDialog } = logic;
  // Reads isRefreshing outside of rendering, so the end of a refresh does not run it again; only
  // mounting or another list does. A refresh under way is left alone.
  useEffect(() => {
    if (!posts.isRefreshing) void posts.renew(); // in sight once more
  }, [posts]);
  return (
    <PagedListView list={posts} className="bg-ground">
      {(post) => (
        <div className="px-12 pt-12">
          <RecruitmentItem
            post={post}
            onTap={() => toPostDetail(post)}
            onInappropriate={() => showInappropriateDialog(post)}
          />
        </div>
      )}
    </PagedListView>
  );
});
