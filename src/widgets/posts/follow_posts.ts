import {
  EventBusController,
  ShieldCompaniesEvent,
  UpdatePostDetailActionEvent,
  UpdateUnwantedRecruitersEvent,
} from "@/common/event_model";
import type { PagedList } from "@/core/paged_list";
import type { PostInfoModel } from "@/model/post_info_model";

/**
 * What the user does and learns on a post's page shows in this list as well, and the posts of a company that they keep away
 * from are gone. Returns what ends it.
 */
export function followPosts(list: Pick<PagedList<PostInfoModel>, "update">): () => void {
  const { eventBus } = EventBusController;
  const ends = [
    eventBus.on(UpdatePostDetailActionEvent, ({ postId, change }) =>
      list.update((post) => (post.id === postId ? post.with(change) : post)),
    ),
    eventBus.on(ShieldCompaniesEvent, ({ corporationIds, isShielded }) =>
      list.update((post) => (isShielded && corporationIds.includes(post.corporationId ?? 0) ? null : post)),
    ),
  ];
  return () => {
    for (const end of ends) end();
  };
}

/** The user keeps away from other companies or recruiters than before, so the server has other posts for them. */
export function followAvoided(renew: () => void): () => void {
  const { eventBus } = EventBusController;
  const ends = [eventBus.on(ShieldCompaniesEvent, renew), eventBus.on(UpdateUnwantedRecruitersEvent, renew)];
  return () => {
    for (const end of ends) end();
  };
}
