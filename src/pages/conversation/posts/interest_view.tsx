/*
 * Shows the posts of ConcernLogic and CheckLogic through the same view, both without telling who
 * is online, and binds each page to its logic.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { CheckLogic, ConcernLogic } from "./interest_logic";
import { MessagePostList } from "./message_post_list_view";

export const ConcernPage = observer(() => <MessagePostList logic={useLogic(ConcernLogic).list} hidesPresence />);
export const CheckPage = observer(() => <MessagePostList logic={useLogic(CheckLogic).list} hidesPresence />);

export const ConcernBinding = binding(ConcernPage, ConcernLogic);

export const CheckBinding = binding(CheckPage, CheckLogic);
