import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { PagedListView } from "@/widgets/paged_list_view";
import { PostCard } from "@/widgets/posts/post_card";
import { RecruitmentListLogic } from "./recruitment_list_logic";

export const RecruitmentListPage = observer(() => {
  const logic = useLogic(RecruitmentListLogic);
  return (
    <div className="flex h-full flex-col bg-ground">
      {logic.current && (
        <PagedListView key={logic.current.expectation.id} list={logic.current.posts}>
          {(post) => (
            <div className="px-12 pt-14">
              <PostCard
                post={post}
                isHome
                onTap={() => logic.toPostDetail(post)}
                onInappropriate={() => logic.showInappropriateDialog(post)}
              />
            </div>
          )}
        </PagedListView>
      )}
    </div>
  );
});
