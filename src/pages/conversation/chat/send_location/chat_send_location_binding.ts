/*
 * Pairs the page for choosing a location with its controller.
 */
import { binding } from "@/core/layer";
import { ChatSendLocationController } from "./chat_send_location_controller";
import { ChatSendLocationView } from "./chat_send_location_view";

export const ChatSendLocationBinding = binding(ChatSendLocationView, ChatSendLocationController);
