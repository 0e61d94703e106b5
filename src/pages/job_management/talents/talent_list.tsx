/*
 * Draws a feed's talents as rows of cards and connects each card to the resume, the chat and the
 * mark of an unsuitable talent. The feed holds the rows, the post and the search wishes; the logic
 * here holds just the two tasks that the rows share. Neither task changes the rows itself: both
 * announce what they did by an `UpdateTalentEvent`, which a list must follow to show it.
 */
import { observer } from "mobx-react-lite";
import type { ComponentProps } from "react";
import { useLogic } from "@/core/navigator_hooks";
import type { ListByScoreModelList as Talent } from "@/model/recruit_talent/list_by_score_model";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { OtherWork } from "@/widgets/other_work";
import { PagedListView } from "@/widgets/paged_list_view";
import { ComingTalents } from "@/widgets/talents/coming_talents";
import { TalentCard } from "@/widgets/talents/talent_card";
import { chatWithTalent, inappropriateTalent, talentChat } from "./talent_actions";
import type { TalentFeed } from "./talent_feed";

class TalentListLogic {
  private readonly chat = chatWithTalent();
  private readonly inappropriate = inappropriateTalent();

  /**
   * Without a `positionId` the chat has no post, and the task asks the recruiter for one before a
   * first chat. A session id means that they have talked; if the talent is also shown unmasked,
   * the chat opens at once.
   */
  toChat = (talent: Talent, isMasked: boolean) =>
    this.chat.run(
      talentChat({
        targetUserId: talent.userId,
        targetHxId: talent.userName,
        targetName: talent.nickName,
        targetAvatar: talent.avatar,
        resumeId: talent.resumeId,
        publishPostId: talent.positionId,
        targetPostName: talent.postName,
      }),
      { isMasked, hasTalked: talent.chatSessionId !== null },
    );

  /**
   * The post is the one the feed is for, not the talent's own `positionId`; 0 marks the talent as
   * unsuitable for any post.
   */
  setInappropriate = ({ userId }: Talent, postId: number) => this.inappropriate.run(userId ?? 0, postId);
}

interface TalentListProps
  extends Pick<
    ComponentProps<typeof PagedListView>,
    "header" | "emptyWidget" | "onClearFilter" | "refreshOnStart" | "isLive"
  > {
  of: TalentFeed;
}

/** The talents of a feed, with all that can be done about them. */
export const TalentList = observer(({ of, ...list }: TalentListProps) => {
  const logic = useLogic(TalentListLogic);
  // Also goes along to the resume page, so that it opens for the same post as the list.
  const postId = of.post.id ?? 0;
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <PagedListView {...list} list={of.talents} rowHeight={120}>
        {(talent, at) => {
          // The salary comes from the talent itself, and only the name of the wished post from
          // `jobExpectation`, which may be null.
          const { userId, resumeId, lowestMoney, maximumMoney, jobExpectation } = talent;
          // Decided once for the row, so that the card that hides a talent and the chat that costs
          // a card for them cannot disagree.
          const isMasked = of.isMasked(talent);
          return (
            <>
              <OtherWork list={of.talents} at={at}>
                以下是相近人才
              </OtherWork>
              <div className="px-17 pt-14">
                <TalentCard
                  talent={talent}
                  wish={{ postName: jobExpectation?.postName ?? null, lowestMoney, maximumMoney }}
                  isFiltered={isMasked}
                  onTap={() =>
                    void RecruiterNavigator.toTalentPositionInfo(userId ?? 0, resumeId ?? 0, postId, {
                      isSearchPage: of.wishes.search === true,
                      known: talent,
                    })
                  }
                  onChat={() => logic.toChat(talent, isMasked)}
                  onInappropriate={() => logic.setInappropriate(talent, postId)}
                />
              </div>
            </>
          );
        }}
      </PagedListView>
      {of.talents.state === "loading" && !list.header && <ComingTalents />}
    </div>
  );
});
