/*
 * Shows the recruiter's posts as rows that can be sorted, each with name, city and pay.
 * SortableRows reports a move to the logic, whose new list is drawn here again; the server hears
 * of it when the save button runs savePostSort.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { LoadedView } from "@/widgets/loaded_view";
import { EmptyList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { ownPostPay } from "@/widgets/posts/choose_own_post";
import { BarButton } from "@/widgets/velmora_app_bar";
import { PositionSortLogic } from "./position_sort_logic";
import { SortableRows } from "./sortable_rows";

export const PositionSortPage = observer(() => {
  const { posts, move, savePostSort } = useLogic(PositionSortLogic);
  // False while the posts are still loading too, so saving stays disabled until there is something
  // to sort.
  const hasPosts = (posts.value?.length ?? 0) > 0;
  return (
    <Page title="职位排序" appBar={{ actions: <BarButton title="保存" enabled={hasPosts} onTap={savePostSort.run} /> }}>
      <div className="flex min-h-full flex-col">
        <LoadedView of={posts}>
          {(rows) =>
            hasPosts ? (
              <SortableRows rows={rows} keyOf={({ id }) => id ?? 0} nameOf={nameOf} onMove={move}>
                {(post) => <Post post={post} />}
              </SortableRows>
            ) : (
              <EmptyList />
            )
          }
        </LoadedView>
      </div>
    </Page>
  );
});

/**
 * Declared below its use, which works because rendering starts after the module has run. A
 * part-time post reads as its name followed by （兼职）, and a missing name as empty text.
 */
const nameOf = ({ postName, isPartTime }: ListByUserIdSort) => `${postName ?? ""}${isPartTime ? "（兼职）" : ""}`;

const Post = observer(({ post }: { post: ListByUserIdSort }) => (
  <>
    <span className="block truncate text-16 font-medium">{nameOf(post)}</span>
    <span className="mt-6 flex items-center text-13 text-ink-soft">
      {post.city}
      <span className="mx-8 h-12 w-px bg-ink-faint/50" />
      {ownPostPay(post)}
    </span>
  </>
));

export const PositionSortBinding = binding(PositionSortPage, PositionSortLogic);
