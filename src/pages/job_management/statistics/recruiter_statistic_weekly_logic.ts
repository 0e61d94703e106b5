/*
 * Loads the recruiter's figures for a chosen week beside the week before, for one post or for all.
 * A choice of week or post goes through `sift`, which restarts the groups; a new day goes through
 * `goOn`, which may move the end of the week and then loads.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { onNewDay } from "@/core/town_time";
import { granted } from "@/net/api_response";
import { RecruitStatisticApi } from "@/net/apis/recruit_statistic_api";
import { allPosts, PostListBottomSheet } from "@/widgets/posts/choose_own_post";
import { groupsOf } from "./figures";
import { goingOn, StatisticDateTimeBottomSheet, StatisticUtils, today } from "./periods";

/** How the recruiter's week went, beside the one before. */
export class RecruiterStatisticWeeklyLogic implements Logic {
  page!: Layer;
  end = today();
  post = allPosts;

  readonly groups = new Loaded(async () => {
    const userId = find(ProfileController).userInfo?.userId ?? null;
    // The requests run side by side, and the order of the keys tells the weeks apart: the first is
    // the current one. If either fails, `Promise.all` fails too, and no half comparison is shown.
    const weeks = StatisticUtils.getWeekKeys(this.end).map((key) =>
      granted(RecruitStatisticApi.getRecruitStatistic(key, this.post.id ?? 0, userId)),
    );
    const [current = [], previous] = await Promise.all(weeks);
    if (current.length === 0) throw new TypeError("The week has no days"); // its sums would read as figures
    return groupsOf(current, previous);
  });

  readonly chooseWeek = new Task(async (ask) => {
    const end = await ask(StatisticDateTimeBottomSheet.show("周", this.end));
    if (end) this.sift({ end });
  });

  readonly choosePost = new Task(async (ask) => {
    const post = await ask(PostListBottomSheet.filter(this.post.id));
    if (post) this.sift({ post });
  });

  constructor() {
    makeAutoObservable(this, { page: false, end: observableRef, post: observableRef }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(onNewDay(this.goOn));
  }

  /**
   * Handed over as a bare function in `onInit`, so it needs the `autoBind` of the constructor.
   */
  private goOn(before: string) {
    this.end = goingOn(this.end, before);
    void this.groups.load();
  }

  /**
   * Takes just what was changed: a new week keeps the post, and a new post keeps the week.
   */
  private sift(change: Partial<Pick<this, "end" | "post">>) {
    Object.assign(this, change);
    void this.groups.restart();
  }
}
