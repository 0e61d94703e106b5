import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
// biome-ignore lint/style/noRestrictedImports: looked up by its class, where its page lies below
import { PublishPostInfoLogic } from "@/pages/job_management/posts/publish_post_info/publish_post_info_logic";
import { PostStatus } from "@/shared/codes";
import { PostListBottomSheet } from "@/widgets/posts/choose_own_post";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import type { ShownPost } from "../card_goods/card_page";
import { cardKind, cards } from "../cards";
import { daysToShow, earlyEnd } from "../days_shown";

/** Puts a card for a post to use: one of the recruiter's, or for an administrator any of the company's. */
export class ExposureCardUseLogic implements Logic {
  page!: PageOf<"/job_management/prop_exposure_use">;
  post: ShownPost | null = postBelow();

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  readonly changePost = new Task(async (ask) => {
    const whose = find(ProfileController).userInfo?.isAdministrator ? 0 : undefined;
    this.post = (await ask(PostListBottomSheet.show(this.post?.id ?? null, whose))) ?? this.post;
  });

  readonly use = new Task(async (ask) => {
    const { card } = this.page.args;
    const { post } = this;
    if (!post?.id) return VelmoraToast.show("请选择曝光职位");
    if (daysToShow(post) <= 0) return VelmoraToast.show("该职位今天截止招聘，请先延后截止招聘时间");
    const { title } = cards[cardKind(card)];
    const content = earlyEnd(title, post, card.days ?? 0) || `您确认使用${title}吗？`;
    if (!(await ask(VelmoraDialog.showNormalAlert({ content })))) return;
    await VelmoraLoading.during(granted(PropApi.saveProp(card.id ?? 0, cardKind(card), post.id)));
    VelmoraToast.show(`${title}使用成功`); // told also to who has gone back meanwhile
    if (this.page.isOpen) navigator.backTo("/job_management/me/propMall");
    else navigator.lookAgain();
    this.page.close(); // no mall below: back to wherever the card was found
  });
}

/** The one that the user has come from, if it can be shown. */
function postBelow(): ShownPost | null {
  const { status, row, detail } = navigator.peek(PublishPostInfoLogic) ?? {};
  if (!row || status !== PostStatus.OPEN) return null;
  return { ...row, endTime: detail?.value?.publishPostParam?.endTime ?? null };
}
