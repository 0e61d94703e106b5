import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { answerOf } from "@/core/prefetch";
import { onNewDay } from "@/core/town_time";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";

/** The recruiter's open posts in the order that they gave them: one list for all tabs of a page. */
export class OwnPosts implements Logic {
  page!: Layer;
  readonly list = new Loaded(() => granted(answerOf(PostApi.getListByUserIdSort)));

  onInit() {
    this.page.whileOpen(
      EventBusController.eventBus.on(UpdateOwnPostsEvent, this.list.load),
      onNewDay(this.list.load), // a part-time post ends with its last day
    );
  }
}
