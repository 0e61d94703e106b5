import { binding } from "@/core/navigator_hooks";
import { MessageFrame } from "@/pages/conversation/message_frame";
import { TabInteractionPage } from "./interaction/interaction_view";
import { TabMessagePage } from "./tab_message_view";

/** The recruiter's message tab: conversations, and talents who took an interest. */
export const NavMessagePage = () => (
  <MessageFrame titles={["消息", "互动"]}>
    <TabMessagePage />
    <TabInteractionPage />
  </MessageFrame>
);

export const NavMessageBinding = binding(NavMessagePage);
