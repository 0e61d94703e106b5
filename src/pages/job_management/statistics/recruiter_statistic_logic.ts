/*
 * Loads today's recruiting figures for one post or for all, and keeps which post was chosen. A new
 * choice restarts the cards, while a new day or a pull on the page loads them again.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { onNewDay } from "@/core/town_time";
import { granted } from "@/net/api_response";
import { RecruitStatisticApi } from "@/net/apis/recruit_statistic_api";
import { allPosts, PostListBottomSheet } from "@/widgets/posts/choose_own_post";
import { cardsOf } from "./figures";

/** How the recruiter's day goes, beside yesterday. */
export class RecruiterStatisticLogic implements Logic {
  /**
   * Has to be set before `onInit`, which ties the day's listener to it.
   */
  page!: Layer;
  post = allPosts;

  readonly cards = new Loaded(async () => {
    const userId = find(ProfileController).userInfo?.userId ?? null;
    return cardsOf(await granted(RecruitStatisticApi.getTodayRecruitStatistic(this.post.id ?? 0, userId)));
  });

  readonly choosePost = new Task(async (ask) => {
    const post = await ask(PostListBottomSheet.filter(this.post.id));
    if (!post) return;
    this.post = post;
    // Restarted and not just loaded: the former post's figures are dropped, so they cannot stand
    // under the new name if the request fails.
    void this.cards.restart();
  });

  constructor() {
    makeAutoObservable(this, { page: false, post: observableRef }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(onNewDay(this.cards.load));
    navigator.preload("/job_management/me/statistic_weekly");
  }
}
