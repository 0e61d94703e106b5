/*
 * Renders the posts of a MessagePostListLogic as a paged list of cards and passes their taps back
 * to it.
 */
import { observer } from "mobx-react-lite";
import { OtherWork } from "@/widgets/other_work";
import { PagedListView } from "@/widgets/paged_list_view";
import { RecruitmentItem } from "@/widgets/posts/recruitment_item";
import type { MessagePostListLogic } from "./message_post_list_logic";

interface Props {
  logic: MessagePostListLogic;
  /** Does not tell who is online. */
  hidesPresence?: boolean;
}

export const MessagePostList = observer(({ logic, hidesPresence = false }: Props) => {
  // With `hidesPresence` only the card gets the post marked as offline; both handlers pass on the
  // post as it stands in the list.
  const { posts, toPostDetail, showInappropriateDialog } = logic;
  return (
    <PagedListView list={posts} isLive className="bg-ground">
      {(post, at) => (
        <>
          <OtherWork list={posts} at={at}>
            以下还有相近职位
          </OtherWork>
          <div className="px-12 pt-12">
            <RecruitmentItem
              post={hidesPresence ? post.with({ online: false }) : post}
              onTap={() => toPostDetail(post)}
              onInappropriate={() => showInappropriateDialog.run(post)}
            />
          </div>
        </>
      )}
    </PagedListView>
  );
});
