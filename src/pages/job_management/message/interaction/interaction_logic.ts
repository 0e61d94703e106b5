/*
 * Keeps two paged lists of talents, those who saved a post and those who looked at one, and
 * carries out what is tapped on a row of either. Both lists are built by one helper and differ in
 * the endpoint they ask. From onInit on they also follow changes made elsewhere, so the row
 * actions don't edit the lists themselves.
 */
import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type {
  CollectedToMeListModel,
  CollectedToMeListModelResumeNotesCOList as Talent,
} from "@/model/message/interest_model";
import type { ApiResponse } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { listIn, pageOf } from "@/net/list_reply";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { knownOf } from "../../talents/known_talent";
import { followTalents, inappropriateTalent, talentChat } from "../../talents/talent_actions";

/**
 * The endpoint is passed as a bare function and called without its object, so it must not rely on
 * this. Rows are identified by userId, not by post.
 */
const talentsBy = (ask: (pageNum: number) => Promise<ApiResponse<CollectedToMeListModel>>) =>
  new PagedList<Talent>(
    (page) => pageOf(ask(page), ({ resumeNotesCO }) => listIn(resumeNotesCO)),
    ({ userId }) => userId,
  );

/** Talents who took an interest in the recruiter's posts. */
export class InteractionLogic implements Logic {
  /**
   * Must be set from outside before onInit runs, which uses it at once.
   */
  page!: Layer;
  readonly interested = talentsBy(MessageApi.getCollectedToMeList);
  readonly haveSeen = talentsBy(MessageApi.getLookList);
  private readonly inappropriate = inappropriateTalent();

  /**
   * Each list gets its own pair of subscriptions, tied to the page. A ConversationsUpdated event
   * that carries a read value is passed over; one with null reloads the list silently.
   */
  onInit() {
    for (const list of [this.interested, this.haveSeen]) {
      this.page.whileOpen(
        followTalents(list),
        imClient.events.on(ConversationsUpdated, ({ read }) => read === null && void list.refreshSilently()),
      );
    }
  }

  /**
   * Absent ids are sent as 0: a talent without job expectations opens with resumeId 0. What the
   * row already holds goes along as known.
   */
  toTalentPositionInfo(talent: Talent) {
    const { userId, jobExpectationList, positionId } = talent;
    const resumeId = jobExpectationList?.[0]?.resumeId ?? 0;
    const known = knownOf(talent);
    void RecruiterNavigator.toTalentPositionInfo(userId ?? 0, resumeId, positionId ?? 0, { known });
  }

  /**
   * Here absent ids stay undefined instead of becoming 0. Mind the names: userName goes in as
   * targetHxId, while nickName is the targetName.
   */
  toChat({ userId, userName, nickName, avatar, jobExpectationList, positionId, positionName }: Talent) {
    AppNavigator.toChatDetailPage(
      talentChat({
        targetUserId: userId,
        targetHxId: userName,
        targetName: nickName,
        targetAvatar: avatar,
        resumeId: jobExpectationList?.[0]?.resumeId,
        publishPostId: positionId,
        targetPostName: positionName,
      }),
    );
  }

  /**
   * Returns what run gives back, so a caller can wait for the choice to be finished.
   */
  setInappropriate({ userId, positionId }: Talent) {
    return this.inappropriate.run(userId ?? 0, positionId ?? 0);
  }
}
