import { find } from "@/core/navigator";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { ProfileController } from "./profile_controller";

/** Calls when the user's own data has changed, maybe on their other phone. Returns what unsubscribes. */
export const followOwnRecord = (renew: () => unknown): (() => void) =>
  imClient.events.on(ConversationsUpdated, (news) => {
    if (news.isAbout(find(ProfileController).userInfo?.hxUname)) renew();
  });
