/*
 * Feeds two lists of posts that differ only in the request they load from. The shared base class
 * subscribes in `onInit` to changes of posts and to news of conversations, and `whileOpen` ties
 * both to the life of the page.
 */
import type { Layer, Logic } from "@/core/layer";
import type { CollectedToMeListModel } from "@/model/message/interest_model";
import type { ApiResponse } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { listIn, pageOf } from "@/net/list_reply";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { InappropriateType } from "@/shared/codes";
import { followPosts } from "@/widgets/posts/follow_posts";
import { MessagePostListLogic } from "./message_post_list_logic";

const interestsOf = (ask: (page: number) => Promise<ApiResponse<CollectedToMeListModel>>) =>
  new MessagePostListLogic(
    (page) => pageOf(ask(page), ({ publishPostParam }) => listIn(publishPostParam)),
    InappropriateType.recruiter,
  );

abstract class InterestLogic implements Logic {
  page!: Layer;
  /**
   * Set by the subclass's field initializer, which runs after this class's constructor: it may be
   * read in `onInit`, but not while constructing.
   */
  abstract readonly list: MessagePostListLogic;

  /**
   * News of conversations refreshes the posts only where `read` is null; an update that carries a
   * `read` causes no request.
   */
  onInit() {
    const { posts } = this.list;
    this.page.whileOpen(
      followPosts(posts),
      imClient.events.on(ConversationsUpdated, ({ read }) => read === null && void posts.refreshSilently()),
    );
  }
}

/** The posts of recruiters who have collected the job seeker. */
export class ConcernLogic extends InterestLogic {
  readonly list = interestsOf(MessageApi.getCollectedToMeList);
}

/** The posts of recruiters who have looked at the job seeker. */
export class CheckLogic extends InterestLogic {
  readonly list = interestsOf(MessageApi.getLookList);
}
