/*
 * Joins the notification page with its logic.
 */
import { binding } from "@/core/layer";
import { NotificationLogic } from "./notification_logic";
import { NotificationPage } from "./notification_view";

export const NotificationBinding = binding(NotificationPage, NotificationLogic);
