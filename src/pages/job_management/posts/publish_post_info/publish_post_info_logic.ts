/*
 * Holds what the page of a single post knows and does: it loads the detail, closes or opens the
 * post, and leads to the editor and to the company's pages. The row handed over by the list stands
 * in until the detail has arrived. Closing or opening ends with an UpdateOwnPostsEvent, to which
 * the lists and any open page of this kind answer by loading again.
 */
import { makeAutoObservable, when } from "mobx";
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { PublishPostManagerListModelRows } from "@/model/recruit_talent/publish_post_manager_list_model";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { inUse } from "@/pages/props/cards";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { PostStatus } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** One of the recruiter's own posts, or for an administrator a colleague's. */
export class PublishPostInfoLogic implements Logic {
  page!: PageOf<"/job_management/talent/publish_post_info">;
  private readonly userId = find(ProfileController).userInfo?.userId ?? null;
  /**
   * The row is read when the load runs, not here, because the page isn't set yet while the fields
   * are made.
   */
  readonly detail = new Loaded(() => granted(PostApi.getPublishPost(String(this.userId), String(this.row.id))));

  constructor() {
    makeAutoObservable<this, "userId">(this, { page: false, userId: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(EventBusController.eventBus.on(UpdateOwnPostsEvent, this.detail.load));
  }

  /** As its list knew it. */
  get row(): PublishPostManagerListModelRows {
    return this.page.args.data;
  }

  get status(): number | null {
    // The loaded status wins over the row's, which may be older.
    return this.detail.value?.publishPostParam?.status ?? this.row.status;
  }

  get isOwn(): boolean {
    // False until the detail has loaded, since the owner isn't known before.
    return this.detail.value?.publishPostParam?.belonger === this.userId;
  }

  /**
   * Works both ways: an open post is closed after a question, and one in another state is opened
   * without it.
   */
  readonly closePost = new Task(async (ask) => {
    // Read once before the question, so that the call made is the one the user agreed to, even if
    // the status changes meanwhile.
    const isOpen = this.status === PostStatus.OPEN;
    const question = { title: "确认关闭职位", content: "关闭职位后将不再产生招聘效果" };
    if (isOpen && !(await ask(VelmoraDialog.showNormalAlert(question)))) return;
    const save = isOpen ? PostApi.closePost : PostApi.openPost;
    await VelmoraLoading.during(granted(save(this.userId, this.row.id)));
    // Reached only if the save didn't throw; otherwise the page stays open and no list is told.
    EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
    this.page.close(true);
  });

  /** The editor takes this page's place. */
  readonly toEditPost = new Task(async (ask) => {
    const { detail } = this;
    // A failed load gets another try; its end is awaited below through the state, not through its
    // promise.
    if (!detail.value && detail.state === "failed") void detail.load();
    if (!detail.value) await ask(VelmoraLoading.during(when(() => detail.state !== "loading")));
    const { value: data } = detail;
    // If the load failed again there is nothing to edit, and the page stays.
    if (!data?.publishPostParam) return;
    const { prop, endTime, isPartTime } = data.publishPostParam;
    // A card without an end time blocks editing; with an end time the editor opens.
    if (prop && !endTime) return VelmoraToast.show(`${inUse(data.publishPostParam)}，使用结束前无法编辑`);
    void navigator.replace(`/job_management/talent/post_edit_${isPartTime ? "part" : "full"}`, { data });
  });

  jumpCompanyDetail = () => void RecruiterNavigator.toCompanyDetailPage();

  jumpCompanyMap() {
    // Until the detail is there, the map gets empty texts and 0 for both coordinates.
    const { postAddress, corporationName, latitude, longitude } = this.detail.value?.publishPostParam ?? {};
    void AppNavigator.toCompanyAddress({
      address: postAddress ?? "",
      corporationName: corporationName ?? "",
      latitude: latitude ?? 0,
      longitude: longitude ?? 0,
    });
  }
}
