import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type { FavoriteTalentListModelList as Talent } from "@/model/favorite_talent/favorite_talent_list_model";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { pageOf } from "@/net/list_reply";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { knownOf } from "../../talents/known_talent";

const collected = (status: number | null) =>
  new PagedList<Talent>(
    (page) =>
      pageOf(CorrelationApi.getCollectedResumeList(page, status), ({ list, pages }) => ({
        rows: list,
        last: page >= (pages ?? 0),
      })),
    ({ id }) => id,
  );

/** The talents whom the recruiter has collected: all, those in a chat, and those yet to be written to. */
export class RecruiterFavoriteTalentLogic implements Logic {
  page!: Layer;
  readonly lists = { 全部: collected(null), 沟通中: collected(1), 待沟通: collected(2) };

  onInit() {
    // Another phone may have collected somebody, or a talent hides their resume.
    this.page.whileOpen(imClient.events.on(ConversationsUpdated, ({ read }) => read === null && this.onUncovered()));
  }

  /** On a talent's page they may have been given up, or written to. */
  onUncovered() {
    for (const list of Object.values(this.lists)) void list.refreshSilently();
  }

  toTalentPositionInfo(talent: Talent) {
    const { userId, resumeId, positionId } = talent;
    const known = knownOf(talent);
    if (userId) void RecruiterNavigator.toTalentPositionInfo(userId, resumeId ?? 0, positionId ?? 0, { known });
  }
}
