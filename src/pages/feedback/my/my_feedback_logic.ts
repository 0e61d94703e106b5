import type { Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type { OpinionResult } from "@/model/opinion_model";
import { FeedbackApi } from "@/net/apis/feedback_api";
import { wholeList } from "@/net/list_reply";

export class MyFeedbackLogic implements Logic {
  /** All that the user has sent, in one piece. */
  readonly opinionList = new PagedList<OpinionResult>(() => wholeList(FeedbackApi.my()));

  /** The form above has sent something. */
  onUncovered(isSent: unknown) {
    if (isSent === true) void this.opinionList.refresh();
  }
}
