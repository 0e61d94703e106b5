import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { CollectType } from "@/shared/codes";

/** Keeps a talent among the recruiter's favourites (1), or no longer (0), and tells whoever shows them. */
export async function collectTalent(jobUserId: number, positionId: number | null, status: number) {
  await granted(CorrelationApi.saveCollected(status, CollectType.talent, { jobUserId, positionId }));
  EventBusController.eventBus.fire(new UpdateTalentEvent(jobUserId, { collected: status }));
  void find(ProfileController).getMyPageInfo();
}
