import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import type { PostInfoModel } from "@/model/post_info_model";
import { HomeListRequest } from "@/model/request_model/home_list_request";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { ResumeApi } from "@/net/apis/resume_api";
import { listPageOf } from "@/net/list_reply";
import { InappropriateType } from "@/shared/codes";
import { followAvoided, followPosts } from "@/widgets/posts/follow_posts";
import { MessagePostListLogic } from "./message_post_list_logic";

/** The newest posts for each kind of work that a job seeker looks for. */
export class NewPostLogic implements Logic {
  page!: Layer;
  private readonly own = find(ResumeController);
  /** The id of the expectation that is looked at. */
  private chosen: number | null = null;
  /** By category and kind of work, which two expectations can share. */
  private readonly lists = new Map<string, MessagePostListLogic>();

  /** The first tab has them as a rule. */
  readonly getJobExpectationList = new Loaded(async () => {
    if (this.expectations.length > 0) return true;
    this.own.jobExpectationList = (await granted(ResumeApi.getJobExpectation())) ?? [];
    return true;
  });

  constructor() {
    makeAutoObservable<this, "own" | "lists">(this, { page: false, own: false, lists: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(
      followPosts(this),
      followAvoided(() => {
        for (const { posts } of this.lists.values()) void posts.refreshSilently();
      }),
    );
  }

  /** In every list that holds the post. */
  update(change: (post: PostInfoModel) => PostInfoModel | null) {
    for (const { posts } of this.lists.values()) posts.update(change);
  }

  /** The expectations may have changed on another phone, unless they are on their way already. */
  renew() {
    if (this.expectations.length > 0 || this.getJobExpectationList.state !== "loading")
      void this.own.getJobExpectationList();
  }

  get expectations(): readonly JobExpectationModel[] {
    return this.own.jobExpectationList;
  }

  /** Stays with its expectation when others come or go. */
  get index(): number {
    return Math.max(
      0,
      this.expectations.findIndex(({ id }) => id === this.chosen),
    );
  }
  set index(index: number) {
    this.chosen = this.expectations[index]?.id ?? null;
  }

  listOf(expectation: JobExpectationModel): MessagePostListLogic {
    const key = `${expectation.postId}/${expectation.jobType}`;
    const list = this.lists.get(key) ?? newestOf(expectation, this);
    this.lists.set(key, list);
    return list;
  }
}

const newestOf = ({ postId, isPartTime }: JobExpectationModel, lists: Pick<NewPostLogic, "update">) =>
  new MessagePostListLogic(
    (pageNum) => {
      const { location } = find(ProfileController);
      const request = new HomeListRequest({
        latest: true,
        latitude: location?.latitude,
        longitude: location?.longitude,
        nearBy: false,
        pageNum,
        pageSize: 10,
        postId,
        red: false,
        search: false,
        sideline: isPartTime,
        startWorkDate: 0,
      });
      return listPageOf(PostApi.getListByHome(request));
    },
    InappropriateType.post,
    lists,
  );
