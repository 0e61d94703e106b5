/*
 * Builds a task that runs in a fixed order: ask for the reason, save it, take the post out of the
 * list, and tell others where the type calls for it.
 */
import { EventBusController, UpdateUnwantedRecruitersEvent } from "@/common/event_model";
import type { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { InappropriateType } from "@/shared/codes";
import { VelmoraBottomSheet } from "../sheets/velmora_bottom_sheet";
import { VelmoraLoading } from "../velmora_loading";

/** Asks why a post does not suit, tells the server, and takes the post out of the list. */
export const inappropriatePost = (type: InappropriateType, list: Pick<PagedList<PostInfoModel>, "update">) =>
  new Task(async (ask, { id: positionId, belonger: recruiterUserId, postName }: PostInfoModel) => {
    const reason = await ask(VelmoraBottomSheet.showInAppropriate(postName ?? ""));
    // Without a reason nothing is sent and the list stays as it is.
    if (!reason) return;
    const about = { positionId, recruiterUserId, reason };
    const saved = CorrelationApi.savaInappropriate(1, type, about);
    await ask(VelmoraLoading.during(granted(saved)));
    // Comes after the awaited save, so the post stays visible until then. Returning null drops a
    // row.
    list.update((post) => (post.id === positionId ? null : post));
    // `followAvoided` listens for this event and renews its list; other types don't fire it.
    if (type === InappropriateType.recruiter) EventBusController.eventBus.fire(new UpdateUnwantedRecruitersEvent());
  });
