/*
 * Shows a recruiter's cards under tabs that come from the logic, so that titles, states and lists
 * stay in step. The state decides how a card is drawn: an unused one carries a button that puts it
 * to use, while the others are one large tap target leading to their effect.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { MyPropModel } from "@/model/props/my_prop_model";
import { PropState } from "@/shared/prop_kind";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { smallLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { cardKind, cards } from "../cards";
import { PropCard } from "../prop_card";
import { MyCardsLogic } from "./my_cards_logic";

/**
 * Within the map, cards is the tab's list and hides the imported table of kinds. The card
 * components are constants declared further down, which works because they are read only when the
 * page renders.
 */
export const MyCardsPage = observer(() => {
  const { tabs } = useLogic(MyCardsLogic);
  return (
    <Page title="我的道具" isGrey scrolls={false}>
      <Tabs>
        <TabRow titles={tabs.map(({ title }) => title)} look="red" isStretched hasBar />
        <TabPages swipes>
          {tabs.map(({ title, state, cards }) => (
            <PagedListView key={title} list={cards} isLive className="pt-12">
              {(card) => (
                <div className="px-12 pb-10">
                  {state === PropState.unused ? (
                    <UnusedCard card={card} />
                  ) : (
                    <UsedCard card={card} isOver={state === PropState.over} />
                  )}
                </div>
              )}
            </PagedListView>
          ))}
        </TabPages>
      </Tabs>
    </Page>
  );
});

/**
 * PropCard gets no onTap here and so stays a div; as a button it could not validly contain the
 * button below.
 */
const UnusedCard = observer(({ card }: { card: MyPropModel }) => {
  const { use } = useLogic(MyCardsLogic);
  const { unit, line, holds } = cards[cardKind(card)];
  return (
    <PropCard figure={card.num ?? 0} unit={unit} title={card.name} line={line} tag={holds(card)}>
      <VelmoraLongButton title="去使用" {...smallLook} className="w-62" onPressed={() => use(card)} />
    </PropCard>
  );
});

const UsedCard = observer(({ card, isOver }: { card: MyPropModel; isOver: boolean }) => {
  const { showEffect } = useLogic(MyCardsLogic);
  const { atWork, line } = cards[cardKind(card)];
  // Props after the spread win over whatever atWork returns under the same name. isOver fades the
  // card, so one in use keeps its full color.
  return <PropCard {...atWork(card)} line={line} isOver={isOver} onTap={() => showEffect(card)} />;
});

export const PropListBinding = binding(MyCardsPage, MyCardsLogic);
