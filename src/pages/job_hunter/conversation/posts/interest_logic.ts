/*
 * Feeds two lists of posts, one from recruiters who collected the job seeker and one from those
 * who looked. The two logics differ only in the request they hand to interestsOf, which builds the
 * list; onInit then ties followPosts to the page.
 */
import type { Layer, Logic } from "@/core/layer";
import type { CollectedToMeListModel } from "@/model/message/interest_model";
import type { ApiResponse } from "@/net/api_response";
import { InappropriateType } from "@/net/apis/correlation_api";
import { MessageApi } from "@/net/apis/message_api";
import { pageOf } from "@/net/list_reply";
import { followPosts } from "@/widgets/posts/follow_posts";
import { MessagePostListLogic } from "./message_post_list_logic";

/**
 * A reply without publishPostParam gives no rows, and only an explicit isLastPage of false
 * promises another page, so a missing field ends the list.
 */
const interestsOf = (ask: (page: number) => Promise<ApiResponse<CollectedToMeListModel>>) =>
  new MessagePostListLogic(
    (page) =>
      pageOf(ask(page), ({ publishPostParam }) => ({
        rows: publishPostParam?.list ?? null,
        last: publishPostParam?.isLastPage !== false,
      })),
    InappropriateType.recruiter,
  );

/** The posts of recruiters who have collected the job seeker. */
export class ConcernLogic implements Logic {
  page!: Layer;
  readonly list = interestsOf(MessageApi.getCollectedToMeList);

  onInit() {
    this.page.whileOpen(followPosts(this.list.posts));
  }
}

/** The posts of recruiters who have looked at the job seeker. */
export class CheckLogic implements Logic {
  page!: Layer;
  readonly list = interestsOf(MessageApi.getLookList);

  onInit() {
    this.page.whileOpen(followPosts(this.list.posts));
  }
}
