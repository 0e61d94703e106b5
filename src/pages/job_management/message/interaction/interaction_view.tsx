/*
 * Draws the two lists of InteractionLogic in two settings: side by side as tabs inside the message
 * page, and each on a page of its own. Every setting ends in Talents, which is given a list and a
 * phrase and looks up the logic itself to answer taps on a card.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PagedList } from "@/core/paged_list";
import type { CollectedToMeListModelResumeNotesCOList as Talent } from "@/model/message/interest_model";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { ComingTalents } from "@/widgets/talents/coming_talents";
import { TalentCard } from "@/widgets/talents/talent_card";
import { InteractionLogic } from "./interaction_logic";

/** Who took an interest, within the message tab. */
export const TabInteractionPage = observer(() => {
  // Titles and pages are matched by their order, so the two must be changed together.
  const { interested, haveSeen } = useLogic(InteractionLogic);
  return (
    <Tabs>
      <TabRow titles={["对我感兴趣", "看过我"]} fontSize={13} className="px-8" />
      <TabPages swipes>
        <Talents of={interested} reason="收藏了您的职位" />
        <Talents of={haveSeen} reason="查看了您的职位" />
      </TabPages>
    </Tabs>
  );
});

/**
 * Calling useLogic inside the JSX still obeys the rules of hooks, since it runs on each render and
 * under no condition.
 */
export const InterestedPage = observer(() => (
  <Page title="对我感兴趣" isGrey scrolls={false}>
    <Talents of={useLogic(InteractionLogic).interested} reason="收藏了您的职位" />
  </Page>
));

export const HaveSeeYouPage = observer(() => (
  <Page title="看过我" isGrey scrolls={false}>
    <Talents of={useLogic(InteractionLogic).haveSeen} reason="查看了您的职位" />
  </Page>
));

interface TalentsProps {
  /**
   * Supplies both the rows and the loading state.
   */
  of: PagedList<Talent>;
  /** What they did, before the post's name. */
  reason: string;
}

/**
 * The card shows the first job expectation and the tag of the first work experience; a talent
 * without them gets null and undefined. The footer joins the reason and the post's name, such as
 * "收藏了您的职位: " followed by positionName.
 */
const Talents = observer(({ of, reason }: TalentsProps) => {
  const logic = useLogic(InteractionLogic);
  // min-h-0 lets this column become lower than its content, so that a long list doesn't stretch
  // the page. ComingTalents is added next to the list and not in its place, which keeps
  // PagedListView mounted while loading.
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <PagedListView list={of} isLive className="bg-ground">
        {(talent) => (
          <div className="px-17 pt-14">
            <TalentCard
              talent={talent}
              wish={talent.jobExpectationList?.[0] ?? null}
              tags={talent.workExperienceList?.[0]?.tag}
              footer={
                <>
                  {reason}: <span className="text-brand">{talent.positionName}</span>
                </>
              }
              onTap={() => logic.toTalentPositionInfo(talent)}
              onChat={() => logic.toChat(talent)}
              onInappropriate={() => logic.setInappropriate(talent)}
            />
          </div>
        )}
      </PagedListView>
      {of.state === "loading" && <ComingTalents />}
    </div>
  );
});

export const InterestedBinding = binding(InterestedPage, InteractionLogic);

export const HaveSeeYouBinding = binding(HaveSeeYouPage, InteractionLogic);
