import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import { ChatArgModel } from "@/model/chat_arg_model";
import type { CollectedToMeListModelResumeNotesCOList as Talent } from "@/model/message/interest_model";
import { granted } from "@/net/api_response";
import { CorrelationApi, InappropriateType } from "@/net/apis/correlation_api";
import { MessageApi } from "@/net/apis/message_api";
import { pageOf } from "@/net/list_reply";
import { onceMore } from "@/net/once_more";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { showImproperReason } from "@/widgets/talents/improper_reason";

const talentsBy = (ask: typeof MessageApi.getLookList) =>
  new PagedList<Talent>(
    (page) =>
      pageOf(ask(page), ({ resumeNotesCO }) => ({
        rows: resumeNotesCO?.list ?? [],
        last: resumeNotesCO?.isLastPage !== false,
      })),
    ({ userId }) => userId,
  );

/** Talents who took an interest in the recruiter's posts. */
export class InteractionLogic {
  readonly interested = talentsBy(MessageApi.getCollectedToMeList);
  readonly haveSeen = talentsBy(MessageApi.getLookList);

  toTalentPositionInfo({ userId, jobExpectationList }: Talent) {
    const { resumeId, postId } = jobExpectationList?.[0] ?? {};
    void RecruiterNavigator.toTalentPositionInfo(userId ?? 0, resumeId ?? 0, postId ?? 0);
  }

  toChat({ userId, userName, nickName, avatar, jobExpectationList, positionId, positionName }: Talent) {
    AppNavigator.toChatDetailPage(
      new ChatArgModel({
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

  async setInappropriate(talent: Talent) {
    const reason = await showImproperReason();
    if (reason !== null) await this.mark.run(talent, reason);
  }

  private readonly mark = new Task(
    async (ask, { userId: jobUserId, jobExpectationList }: Talent, reason: string) => {
      const about = { jobUserId, positionId: jobExpectationList?.[0]?.postId ?? 0, reason };
      await ask(granted(onceMore(() => CorrelationApi.savaInappropriate(1, InappropriateType.talent, about))));
      for (const list of [this.interested, this.haveSeen])
        list.update((talent) => (talent.userId === jobUserId ? null : talent));
    },
    { busy: "" },
  );
}
