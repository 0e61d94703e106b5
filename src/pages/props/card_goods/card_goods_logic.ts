import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { PropPayInfoModel } from "@/model/props/prop_pay_info_model";
import type { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { PropApi } from "@/net/apis/prop_api";
// biome-ignore lint/style/noRestrictedImports: looked up by its class, where its page lies below
import { PublishPostInfoLogic } from "@/pages/job_management/posts/publish_post_info/publish_post_info_logic";
import { AppNavigator } from "@/routes/app_navigator";
import { PostListBottomSheet } from "@/widgets/posts/choose_own_post";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { type CardKind, cardKinds, cards, inUse } from "../cards";
import { daysToShow, earlyEnd } from "../days_shown";
import { unusedCards } from "../unused_cards";

/**
 * Sells one kind of card. An administrator buys some for the company; anybody else buys one, and what works for a post for one
 * of theirs.
 */
export class CardGoodsLogic implements Logic {
  page!: PageOf<(typeof cards)[CardKind]["shop"]>;
  readonly goods = new Loaded(() => granted(PropApi.getPropGoods(this.kind)));
  private readonly posts = new Loaded(() => granted(PostApi.getListByUserIdSort()));
  private readonly owned = new Loaded(() => unusedCards(this.kind));
  private chosenId: number | null = null;
  private chosenPostId = navigator.peek(PublishPostInfoLogic)?.row.id;
  count = 1;

  constructor() {
    makeAutoObservable<this, "posts" | "owned">(
      this,
      { page: false, goods: false, posts: false, owned: false },
      { autoBind: true },
    );
  }

  onInit() {
    this.onUncovered();
  }

  /** One may have been bought or used by now, for the post too. */
  onUncovered() {
    void this.owned.load();
    if (this.isForPost) void this.posts.load();
  }

  get kind(): CardKind {
    return cardKinds.find((kind) => cards[kind].shop === this.page.name)!;
  }

  get isAdministrator(): boolean {
    return find(ProfileController).userInfo?.isAdministrator === true;
  }

  get isForPost(): boolean {
    return cards[this.kind].isForPost && !this.isAdministrator;
  }

  /** The first one until the user picks another. */
  get chosen(): PropPayInfoModel | undefined {
    const goods = this.goods.value ?? [];
    return goods.find(({ id }) => id === this.chosenId) ?? goods[0];
  }

  choose(id: number | null) {
    this.chosenId = id;
  }

  /** How many cards of this kind the user has already. */
  get left(): number {
    return (this.owned.value ?? []).reduce((sum, { num }) => sum + (num ?? 0), 0);
  }

  /** To the cards that they have, or, if these are all equal, to the page that puts one to use. */
  useOwned() {
    const [card, ...others] = this.owned.value ?? [];
    if (card && others.length === 0) void navigator.open(cards[this.kind].use, { card });
    else void navigator.open("/job_management/prop/list");
  }

  /** The one that the user has come from, if they have; else one for which no card works yet, as one at a time does. */
  get post(): ListByUserIdSort | null {
    const posts = this.posts.value ?? [];
    return posts.find(({ id }) => id === this.chosenPostId) ?? posts.find((post) => !post.prop) ?? posts[0] ?? null;
  }

  readonly changePost = new Task(async (ask) => {
    this.chosenPostId = (await ask(PostListBottomSheet.show(this.post?.id ?? null)))?.id ?? this.chosenPostId;
  });

  readonly toBalancePay = new Task(async (ask) => {
    const { chosen, kind, count: buyNum } = this;
    const post = (this.isForPost && this.post) || undefined;
    if (this.isForPost && !post) return VelmoraToast.show("请选择曝光职位");
    // What can't be used is said before they recharge for it.
    if (post?.prop) return VelmoraToast.show(inUse(post));
    if (post && daysToShow(post) <= 0) return VelmoraToast.show("该职位今天截止招聘，请先延后截止招聘时间");
    if (!chosen) return;
    const content = post && earlyEnd(cards[kind].title, post, chosen.relation?.[0]?.card?.days ?? 0);
    if (content && !(await ask(VelmoraDialog.showNormalAlert({ content })))) return;
    this.chosenPostId = post?.id ?? undefined; // who comes back goes on with it, whatever has become of it
    const model = chosen.with({ buyNum });
    void AppNavigator.toPropBalancePay({ model, buyNum, propType: kind }, post);
  });
}
