/*
 * Shows the chat cards that can be used, with a bar that puts the chosen one to use. One page
 * serves two bindings: opened with a card it shows just that one, otherwise the user's unused chat
 * cards. A tap on a tile goes to the logic, and the new choice comes back to the tiles, the count
 * and the rules.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { CardPage, Rules } from "../card_goods/card_page";
import { CardTiles } from "../card_goods/card_tiles";
import { ChatIntroduction, chatRules } from "../card_goods/chat_introduction";
import { ChatCardUseLogic } from "./chat_card_use_logic";

export const ChatCardUsePage = observer(() => {
  const { cards, chosen, choose, use } = useLogic(ChatCardUseLogic);
  // The button stays off until a card is there, as nothing is chosen while the cards load or when
  // there are none. The rules stand outside the loaded part and show even then.
  return (
    <CardPage
      title="搜索畅聊卡"
      bar={
        <>
          <p>
            <span className="text-16 font-semibold">消耗1张</span>
            {chosen && <span className="ml-8 text-12 text-ink-faint">剩余{chosen.num ?? 0}张</span>}
          </p>
          <VelmoraLongButton
            title="确认使用"
            enabled={chosen !== undefined}
            className="max-w-150"
            onPressed={use.run}
          />
        </>
      }
    >
      <ChatIntroduction />
      <div className="flex min-h-128 flex-col">
        <LoadedView of={cards} isPart>
          {(cards) => (
            <CardTiles
              label="搜索畅聊卡"
              unit="次"
              tiles={cards.map(({ id, usedExpire, times }) => ({
                id,
                title: `有效期${usedExpire ?? 0}天`,
                count: times,
              }))}
              chosenId={chosen?.id ?? null}
              onChoose={choose}
              className="grid-cols-2 *:aspect-3/2"
            />
          )}
        </LoadedView>
      </div>
      <Rules>{chatRules(chosen?.usedExpire)}</Rules>
    </CardPage>
  );
});

export const PropChatUseBinding = binding(ChatCardUsePage, ChatCardUseLogic);

export const PropChatUseSelectBinding = binding(ChatCardUsePage, ChatCardUseLogic);
