/*
 * Keeps the filters of the recruiting figures and loads the figures that match them. Each choice
 * asks through a sheet, passes its answer to sift, and sift changes the fields before it restarts
 * the load, which reads them anew. A new day moves a period that ended with today.
 */
import { makeAutoObservable, observableRef } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { onNewDay } from "@/core/town_time";
import { ColleagueSimpleModel } from "@/model/colleague_model";
import { granted } from "@/net/api_response";
import { RecruitStatisticApi } from "@/net/apis/recruit_statistic_api";
import { allPosts, PostListBottomSheet } from "@/widgets/posts/choose_own_post";
import { StatisticColleagueListBottomSheet } from "./choose_colleague";
import { groupsOf } from "./figures";
import {
  type Dimension,
  goingOn,
  StatisticDateTimeBottomSheet,
  StatisticSwitchDimensionBottomSheet,
  StatisticUtils,
  today,
} from "./periods";

/** How the whole company recruits, or one of its people. */
export class CompanyRecruitStatisticLogic implements Logic {
  page!: Layer;
  dimension: Dimension = "天";
  end = today();
  post = allPosts;
  colleague = new ColleagueSimpleModel();

  readonly groups = new Loaded(async () => {
    // Read together before the wait, so a filter changed meanwhile cannot mix into this request.
    // In the dimension 季, an end of 2024-12-31 gives the key 2024#4 and type 4.
    const { dimension, end, post, colleague } = this;
    const key = StatisticUtils.getKey(dimension, end);
    const type = StatisticUtils.getType(dimension);
    const reply = await granted(RecruitStatisticApi.getRecruitStatisticByType(key, post.id, type, colleague.userId));
    return groupsOf([reply.current], [reply.previous]);
  });

  readonly switchDimension = new Task(async (ask) => {
    const dimension = await ask(StatisticSwitchDimensionBottomSheet.show(this.dimension));
    // The end stays as it is, so going from day to week shows the week around the same day.
    if (dimension && dimension !== this.dimension) this.sift({ dimension });
  });

  readonly choosePeriod = new Task(async (ask) => {
    const end = await ask(StatisticDateTimeBottomSheet.show(this.dimension, this.end));
    if (end) this.sift({ end });
  });

  readonly chooseColleague = new Task(async (ask) => {
    const colleague = await ask(StatisticColleagueListBottomSheet.show(this.colleague.userId));
    // The post that was chosen is somebody else's.
    if (colleague && colleague.userId !== this.colleague.userId) this.sift({ colleague, post: allPosts });
  });

  readonly choosePost = new Task(async (ask) => {
    const post = await ask(PostListBottomSheet.filter(this.post.id, this.colleague.userId ?? 0));
    if (post) this.sift({ post });
  });

  constructor() {
    // These are replaced whole and followed by reference; changes inside them would not be
    // noticed.
    const chosen = { end: observableRef, post: observableRef, colleague: observableRef };
    makeAutoObservable(this, { page: false, ...chosen }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(onNewDay(this.goOn));
  }

  /**
   * With before at 2024-05-14, an end on that day becomes today, while one on 2024-05-13 stays.
   * The figures are loaded in both cases.
   */
  private goOn(before: string) {
    this.end = goingOn(this.end, before);
    void this.groups.load();
  }

  /**
   * The fields must change first, since the loader reads them when it starts.
   */
  private sift(change: Partial<Pick<this, "dimension" | "end" | "post" | "colleague">>) {
    Object.assign(this, change);
    void this.groups.restart();
  }
}
