/*
 * Shows what a used chat card has brought: the card itself as the header, and below it a paged
 * list of the people.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PropChatEffect } from "@/model/props/effect_models";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { cards } from "../../cards";
import { PropCard } from "../../prop_card";
import { TalentRow } from "../talent_row";
import { PropChatDetailsLogic } from "./prop_chat_details_logic";

export const PropChatDetailsPage = observer(() => {
  const { page, effect, talents } = useLogic(PropChatDetailsLogic);
  const { times, usedTime } = page.args.card;
  // Called without an effect it gives the card as known from the arguments, which stands there
  // while the effect loads. The tag with the number of people appears only once the effect has
  // come, and the time of use falls back to the card's own.
  const card = (effect?: PropChatEffect) => (
    <PropCard
      figure={times}
      unit="次"
      title={cards.CHAT.title}
      line={`使用时间：${effect?.useTime ?? usedTime ?? ""}`}
      tag={effect && `畅聊人数${effect.chatNum ?? 0}人`}
    />
  );
  return (
    <Page title="使用效果" isGrey scrolls={false}>
      <PagedListView
        list={talents}
        header={
          <div className="px-12 pt-4 pb-12">
            <LoadedView of={effect} isPart known={card()} waiting="">
              {card}
            </LoadedView>
          </div>
        }
      >
        {(talent) => (
          <div className="px-12 pb-10">
            <TalentRow talent={talent} />
          </div>
        )}
      </PagedListView>
    </Page>
  );
});

export const PropChatDetailsBinding = binding(PropChatDetailsPage, PropChatDetailsLogic);
