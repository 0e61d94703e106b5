/*
 * Shows two tabs of conversations, with a drop-down around the pages for choosing what the second
 * one holds. The components keep no state of their own: they observe `screen` and `isScreenOpen`
 * in MessageLogic, and hand taps back to it. The second title toggles the panel only when it is
 * tapped again; the first tap merely switches tabs.
 */
import { ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { DropDown } from "@/widgets/drop_down";
import { FilterTile } from "@/widgets/filter/filter_group";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { ConversationListView } from "./conversation_list_view";
import { MessageLogic } from "./message_logic";

/** The conversations in the job seeker's message tab. */
export const MessagePage = observer(() => {
  const logic = useLogic(MessageLogic);
  return (
    <div className="flex h-full flex-col bg-white">
      <Tabs>
        <TabRow
          titles={["全部", <ScreenTitle key="screen" logic={logic} />]}
          fontSize={14}
          className="px-8"
          onTapAgain={(index) => index === 1 && logic.toggleScreen()}
        />
        <DropDown isOpen={logic.isScreenOpen} onClose={logic.toggleScreen} panel={<Screens logic={logic} />}>
          <TabPages>
            <ConversationListView of={logic.allList} onSpecial={logic.openSpecial} />
            <ConversationListView of={logic.list} redFrom={4} onSpecial={logic.openSpecial} />
          </TabPages>
        </DropDown>
      </Tabs>
    </div>
  );
});

/** What the second list shows; a tap on it, once it is chosen, offers the others. */
const ScreenTitle = observer(({ logic }: { logic: MessageLogic }) => (
  <span className="flex items-center gap-4">
    {logic.screen.title}
    <ChevronDown className={`size-16 text-brand transition-transform ${logic.isScreenOpen ? "rotate-180" : ""}`} />
  </span>
));

/**
 * A tap on the tile that is already chosen goes through `setMsgType` as well, so it closes the
 * panel and sifts the list once more.
 */
const Screens = observer(({ logic }: { logic: MessageLogic }) => (
  <div className="flex flex-wrap gap-12 px-20 pt-8 pb-20">
    {logic.screens.map((screen) => (
      <FilterTile
        key={screen.title}
        text={screen.title}
        isChosen={screen === logic.screen}
        onTap={() => logic.setMsgType(screen)}
      />
    ))}
  </div>
));

export const MessageBinding = binding(MessagePage, MessageLogic);
