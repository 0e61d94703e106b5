import { makeAutoObservable } from "mobx";
import { isOnMap } from "@/actions/directions";
import { shareCard } from "@/actions/share_card";
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import {
  EventBusController,
  UpdateMyAddressEvent,
  UpdatePostDetailActionEvent,
  UpdateUnwantedRecruitersEvent,
} from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { Latest } from "@/core/latest";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { ChatArgModel } from "@/model/chat_arg_model";
import { CompanyModel, CompanyTradeInfo } from "@/model/company_model";
import { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { PostApi } from "@/net/apis/post_api";
import { UserApi } from "@/net/apis/user_api";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { AppNavigator } from "@/routes/app_navigator";
import { CollectType, InappropriateType } from "@/shared/codes";
import { joined, salaryOf, UNLIMITED } from "@/widgets/posts/post_texts";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraToast } from "@/widgets/velmora_toast";

type Change = UpdatePostDetailActionEvent["change"];

/** One job post: shown at once as far as its list knew it, then as the server tells it. */
export class PostDetailLogic implements Logic {
  page!: PageOf<"/PostDetailPage">;
  /** The whole record. */
  readonly detail = new Loaded(() => this.open());
  /** What has become of the post since the page opened; newer than any reply that was asked for before. */
  private changes: Change = {};
  /** What a tap on collect has sent, until the answer comes. */
  private collecting: number | null = null;
  /** 1 when the user and this recruiter have talked before. */
  communicated = 0;
  /** Kilometres from home; null when nobody knows, undefined before the server has answered. */
  addressDistance: number | null | undefined = undefined;
  private readonly distances = new Latest();

  constructor() {
    makeAutoObservable<this, "distances">(this, { page: false, distances: false }, { autoBind: true });
  }

  onInit() {
    const { eventBus } = EventBusController;
    this.page.whileOpen(
      eventBus.on(UpdateMyAddressEvent, this.getAddressDistance),
      eventBus.on(UpdatePostDetailActionEvent, ({ postId, change }) => postId === this.post.id && this.follow(change)),
      imClient.events.on(ConversationsUpdated, this.followRecruiter),
    );
    const { belonger, id } = this.postInfo;
    if (belonger !== null && id !== null) void this.detail.load();
    void this.isFirstChat();
  }

  /** Whoever comes back may have talked meanwhile. */
  onUncovered() {
    if (this.communicated === 0) void this.isFirstChat();
  }

  /** The recruiter may have changed or closed it, or their own name or picture; or another phone of the user's marks it. */
  private followRecruiter(news: ConversationsUpdated) {
    const isMeant = (news.read === null && this.communicated === 1) || news.isAbout(this.post.userName);
    if (isMeant && this.detail.value) void this.detail.load();
    if (isMeant && this.communicated === 0) void this.isFirstChat(); // another phone may have written
  }

  private get postInfo(): PostInfoModel {
    return this.page.args.postInfo ?? new PostInfoModel();
  }

  get post(): PostInfoModel {
    return (this.detail.value?.publishPostParam ?? this.postInfo).with(this.changes);
  }

  get collected(): number {
    return this.collecting ?? this.post.collected ?? 0;
  }

  get inappropriate(): number {
    return this.post.inappropriate ?? 0;
  }

  /**
   * Opening a post marks it viewed. Its lists show that and what the recruiter has changed, also when the user is back there
   * before the answer. What the user does to the post meanwhile is not taken back, and records keep their own day.
   */
  private async open() {
    const { belonger, id: postId } = this.postInfo;
    const { changes } = this;
    const detail = await granted(PostApi.getPublishPost(String(belonger), String(postId)));
    if (this.changes === changes) this.changes = {};
    const { id, distance, createTime, collected, inappropriate, ...news } = detail.publishPostParam ?? {};
    if (id) this.tell(id, { ...news, latest: false });
    if (this.page.isOpen) void this.getAddressDistance();
    return detail;
  }

  async isFirstChat() {
    const { dignity, userId } = find(ProfileController).userInfo ?? {};
    const asked = ChatApi.isFirstChat(String(dignity ?? ""), String(userId ?? ""), String(this.post.belonger ?? ""));
    const reply = await asked.catch(() => null);
    if (reply?.isSuccess) this.communicated = reply.responseData?.isFirstChat ? 0 : 1;
  }

  async getAddressDistance() {
    const { post } = this;
    if (!isOnMap(post)) return;
    const ask = () => UserApi.getUserAddressDistance(post.latitude, post.longitude);
    const reply = await this.distances.of(ask).catch(() => null);
    if (reply === undefined) return;
    const distance = reply?.responseData?.distance;
    if (reply?.isSuccess) this.addressDistance = typeof distance === "number" ? distance : null;
    else this.addressDistance ??= null;
  }

  /** The main button. A page that was opened from a chat goes back there. */
  goOn() {
    if (this.inappropriate === 1) void this.onInappropriate();
    else if (this.page.args.isChatPage) this.page.close();
    else this.jumpToChat();
  }

  jumpToChat() {
    const { post } = this;
    AppNavigator.toChatDetailPage(
      new ChatArgModel({
        targetUserId: post.belonger ?? 0,
        targetHxId: post.userName ?? "",
        targetName: post.outName ?? "",
        targetCompany: post.corporationName ?? "",
        targetJob: post.outPost ?? "",
        targetAvatar: post.avatar ?? "",
        resumeId: 0,
        publishPostId: post.id ?? 0,
        targetPostName: post.tradeName ?? "",
      }),
    );
  }

  /** The tap shows at once; an answer that comes after the page has closed still reaches the lists. */
  readonly onTapCollect = new Task(async () => {
    const { id, postId } = this.post;
    const status = this.collected === 1 ? 0 : 1;
    this.collecting = status;
    try {
      await granted(CorrelationApi.saveCollected(status, CollectType.post, { positionId: postId ?? 0 }));
      this.tell(id ?? 0, { collected: status });
      void find(ProfileController).getMyPageInfo();
    } finally {
      this.collecting = null;
    }
  });

  /** Marks the post as not interesting, with a reason; a mark is taken back at once. */
  async showInappropriateDialog() {
    if (this.inappropriate === 1) return this.onInappropriate();
    const reason = await VelmoraBottomSheet.showInAppropriate(this.post.postName ?? "");
    if (reason) await this.saveInappropriate.run(1, reason);
  }

  onInappropriate(): Promise<void> {
    return this.saveInappropriate.run(this.inappropriate === 1 ? 0 : 1, null);
  }

  private readonly saveInappropriate = new Task(
    async (_, status: number, reason: string | null) => {
      const { id, belonger } = this.post;
      const of = { recruiterUserId: belonger, positionId: id, reason };
      await granted(CorrelationApi.savaInappropriate(status, InappropriateType.post, of));
      if (reason) VelmoraToast.show("提交成功");
      this.tell(id ?? 0, { inappropriate: status });
      if (status === 0) EventBusController.eventBus.fire(new UpdateUnwantedRecruitersEvent()); // lists had left it out
    },
    { busy: "" },
  );

  readonly share = new Task(async (ask) => {
    const { belonger, id, title, corporationName, province, city, experience, background } = this.post;
    const query = `bossuserid=${belonger ?? 0}&postId=${id ?? 0}&distance=${this.addressDistance ?? null}`;
    const wishes = [
      joined(province, city),
      nameOf(experience, DictionaryEnum.experience),
      nameOf(background, DictionaryEnum.education),
    ];
    await shareCard(ask, `/subpackPage/index/job_detail/index?${query}`, {
      title: title ?? "",
      accent: salaryOf(this.post),
      facts: wishes.filter((wish) => wish !== UNLIMITED),
      owner: corporationName ?? "",
    });
  });

  toReportComplaint() {
    const { belonger, outName, id } = this.post;
    void AppNavigator.toChatReportPage(belonger ?? 0, outName ?? "", 0, id ?? 0);
  }

  jumpCompanyDetail() {
    const { corporationId, corporationName, tradeName, logo, scale, financeStage } = this.post;
    const tradeInfo = new CompanyTradeInfo({ cname: tradeName });
    const known = new CompanyModel({ corporationId, name: corporationName, logo, scale, financeStage, tradeInfo });
    void AppNavigator.toCompanyDetail(corporationId ?? 0, known);
  }

  jumpCompanyMap() {
    const { postAddress, corporationName, latitude, longitude } = this.post;
    void AppNavigator.toCompanyAddress({
      address: postAddress ?? "",
      corporationName: corporationName ?? "",
      latitude: latitude ?? 0,
      longitude: longitude ?? 0,
    });
  }

  jumpRecruiterPostList() {
    void AppNavigator.toRecruiterOtherPost(this.post);
  }

  private follow(change: Change) {
    this.changes = { ...this.changes, ...change };
  }

  /** For this page and every list that holds the post. */
  private tell(postId: number, change: Change) {
    this.follow(change);
    EventBusController.eventBus.fire(new UpdatePostDetailActionEvent(postId, change, this.post));
  }
}
