/*
 * Joins the call's view to its controller, on a dark ground.
 */
import { binding } from "@/core/layer";
import { ChatCallController } from "./chat_call_controller";
import { ChatCallView } from "./chat_call_view";

export const ChatCallBinding = { ...binding(ChatCallView, ChatCallController), ground: "#242424" };
