/*
 * Loads the recruiter's posts, reorders them locally and sends the whole order only when it is
 * saved.
 */
import { makeAutoObservable } from "mobx";
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** The order in which the recruiter's open posts stand wherever they are offered. */
export class PositionSortLogic implements Logic {
  page!: PageOf<"/job_management/talent/position_sort">;
  readonly posts = new Loaded<readonly ListByUserIdSort[]>(() => granted(PostApi.getListByUserIdSort()));

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  move(from: number, to: number) {
    const posts = [...(this.posts.value ?? [])];
    // The post is taken out before it is put in, so to is its final index: moving 0 to 2 turns A,
    // B, C, D into B, C, A, D.
    posts.splice(to, 0, ...posts.splice(from, 1));
    this.posts.set(posts);
  }

  readonly savePostSort = new Task(
    async () => {
      const posts = this.posts.value;
      if (!posts) return;
      // The rest waits for this: if saving fails, the page stays open and no one is told of a new
      // order.
      await granted(PostApi.savePostSort(posts.map(({ id }) => id ?? 0)));
      VelmoraToast.show("保存成功");
      EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
      this.page.close({ isRefreshTabData: true });
    },
    { busy: "" },
  );
}
