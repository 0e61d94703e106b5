import { makeAutoObservable, reaction } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import type { HotPostListModel } from "@/model/post_list_model";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { OwnPosts } from "../talents/own_posts";
import { followResumes, followTalents } from "../talents/talent_actions";
import { TalentFeed } from "../talents/talent_feed";

const anyPost = new ListByUserIdSort({ id: 0, postName: "不限职位" });

/** The recruiter's second tab: the way to the search for talents, and some of them for one post. */
export class NavSearchLogic implements Logic {
  page!: Layer;
  readonly feed = new TalentFeed(anyPost, { search: true });
  /** A page of keywords that many look for; each load brings the next one. */
  readonly hotPosts: Loaded<HotPostListModel | null> = new Loaded(() =>
    granted(DictionaryApi.getHotPost((this.hotPosts.value?.pageNum ?? 0) + 1)),
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const posts = this.page.use(OwnPosts).list;
    this.page.whileOpen(
      followTalents(this.feed.talents),
      followResumes(() => [this.feed.talents]),
      reaction(() => posts.value, this.follow),
    );
    const begin = () => this.follow(posts.value);
    posts.known().then(begin, begin); // without them, talents for any post
  }

  /** The chosen post stays as long as it is open; then the first one takes its place. */
  private follow(posts: readonly ListByUserIdSort[] | null) {
    const { feed } = this;
    const post = posts?.find(({ id }) => id === feed.post.id) ?? posts?.[0] ?? anyPost;
    if (feed.talents.state === "idle" || post.id !== feed.post.id) void feed.askFor(post);
    else feed.post = post;
  }

  search = (key = "") => {
    const { id: postId, postName } = this.feed.post;
    void navigator.open("/job_management/searchViewPage", { postId, postName, key });
  };
}
