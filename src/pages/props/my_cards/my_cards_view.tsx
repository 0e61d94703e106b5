import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { serverNow } from "@/core/server_time";
import { TownTime } from "@/core/town_time";
import type { MyPropModel } from "@/model/props/my_prop_model";
import { type CardKind, PropState } from "@/shared/prop_kind";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { smallLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { PropCard, type PropCardProps, ShownPost } from "../prop_card";
import { cardKind, propTexts } from "../prop_texts";
import { MyCardsLogic } from "./my_cards_logic";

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

const UnusedCard = observer(({ card }: { card: MyPropModel }) => {
  const { use } = useLogic(MyCardsLogic);
  const { num, name, times, exposure, days } = card;
  const kind = cardKind(card);
  return (
    <PropCard
      figure={num ?? 0}
      unit="张"
      title={name}
      line={propTexts[kind].line}
      tag={{ CHAT: `包含${times ?? 0}次畅聊`, EXPOSURE: `${exposure ?? ""}${name ?? ""}*${days ?? 0}天` }[kind]}
    >
      <VelmoraLongButton title="去使用" {...smallLook} className="w-62" onPressed={() => use(card)} />
    </PropCard>
  );
});

const UsedCard = observer(({ card, isOver }: { card: MyPropModel; isOver: boolean }) => {
  const { showEffect } = useLogic(MyCardsLogic);
  const kind = cardKind(card);
  return (
    <PropCard {...atWork[kind](card)} line={propTexts[kind].line} isOver={isOver} onTap={() => showEffect(card)} />
  );
});

const atWork: Record<CardKind, (card: MyPropModel) => Omit<PropCardProps, "line">> = {
  CHAT: ({ name, residueTimes }) => ({ figure: residueTimes ?? 0, unit: "剩余/次", title: name }),
  EXPOSURE: (card) => ({
    figure: <span className="text-15">{card.name}</span>,
    title: <ShownPost title={card.postTitle} />,
    tag: workingTime(card),
  }),
};

/** An exposure card waits for midnight before it works. */
function workingTime({ usedTime, expireTime }: MyPropModel): string {
  const [from, until] = [usedTime, expireTime].map((time) => time?.slice(0, "yyyy-MM-dd HH:mm".length) ?? "");
  return new TownTime(usedTime).at > serverNow() ? `${from} 将自动激活` : `${from} - ${until}`;
}

export const PropListBinding = binding(MyCardsPage, MyCardsLogic);
