import { UpdatePostDetailActionEvent } from "@/common/event_model";
import { EventBusController } from "@/controller/event_bus_controller";
import type { PagedList } from "@/core/paged_list";
import type { PostInfoModel } from "@/model/post_info_model";

/** What the user does and learns on a post's page shows in this list as well. Returns what ends it. */
export const followPosts = (list: Pick<PagedList<PostInfoModel>, "update">) =>
  EventBusController.eventBus.on(UpdatePostDetailActionEvent, ({ postId, change }) =>
    list.update((post) => (post.id === postId ? post.with(change) : post)),
  );
