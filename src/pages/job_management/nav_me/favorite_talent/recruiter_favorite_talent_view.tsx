/*
 * Shows the talents the recruiter has collected in tabs, with one paged list for each entry of the
 * logic's lists. The keys of that object serve as tab titles and its entries as pages; both are
 * read in the same order, so a tab and its page match by position.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { KnownTalentCard } from "@/widgets/talents/talent_card";
import { TalentsPage } from "../talents_page";
import { RecruiterFavoriteTalentLogic } from "./recruiter_favorite_talent_logic";

/**
 * A talent counts as a first chat unless isFirstChat is exactly false, so null or undefined does
 * too.
 */
export const RecruiterFavoriteTalentPage = observer(() => {
  // The method can be taken off the logic because its body does not use "this".
  const { lists, toTalentPositionInfo } = useLogic(RecruiterFavoriteTalentLogic);
  return (
    <Tabs>
      <TalentsPage
        title="我收藏的人才"
        header={<TabRow titles={Object.keys(lists)} className="px-5 *:text-ink-soft! *:data-active:font-semibold" />}
      >
        <TabPages swipes>
          {Object.entries(lists).map(([title, list]) => (
            <PagedListView key={title} list={list}>
              {(talent) => (
                <div className="px-17 pb-12">
                  <KnownTalentCard
                    talent={talent}
                    wish={talent.jobExpectationList?.[0]}
                    isFirstChat={talent.isFirstChat !== false}
                    onTap={() => toTalentPositionInfo(talent)}
                  />
                </div>
              )}
            </PagedListView>
          ))}
        </TabPages>
      </TalentsPage>
    </Tabs>
  );
});

export const RecruiterFavoriteTalentBinding = binding(RecruiterFavoriteTalentPage, RecruiterFavoriteTalentLogic);
