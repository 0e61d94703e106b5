/*
 * Frames the job seeker's four message tabs, of which the logic keeps only the chosen index. The
 * first tab is imported with this page, and the others come by dynamic import.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { lazyTab } from "@/widgets/loaded_view";
import { ConversationLogic } from "./conversation_logic";
import { MessagePage } from "./message/message_view";
import { MessageFrame } from "./message_frame";

// What a user does not see at once has a script of its own.
const NewPostPage = lazyTab(() => import("./posts/new_post_view").then((tab) => tab.NewPostPage));
/**
 * This tab and the next share a module, so it is fetched once for both.
 */
const ConcernPage = lazyTab(() => import("./posts/interest_view").then((tab) => tab.ConcernPage));
const CheckPage = lazyTab(() => import("./posts/interest_view").then((tab) => tab.CheckPage));

/** The job seeker's message tab. */
export const ConversationPage = observer(() => {
  // The titles, the children and ConversationTab must keep one order: index 1 is 新职位, NewPostPage
  // and newPost.
  const logic = useLogic(ConversationLogic);
  return (
    <MessageFrame
      titles={["消息", "新职位", "对我感兴趣", "看过我"]}
      index={logic.tab}
      onChanged={setter(logic, "tab")}
      barColor="var(--color-ground)"
    >
      <MessagePage />
      <NewPostPage />
      <ConcernPage />
      <CheckPage />
    </MessageFrame>
  );
});

export const ConversationBinding = binding(ConversationPage, ConversationLogic);
