import { find } from "@/core/navigator";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { ProfileController } from "./profile_controller";

/** Tells that something of the user's own has changed, maybe on another phone of theirs. Returns what ends it. */
export const followOwnRecord = (renew: () => unknown): (() => void) =>
  imClient.events.on(ConversationsUpdated, (news) => {
    if (news.isAbout(find(ProfileController).userInfo?.hxUname)) renew();
  });
