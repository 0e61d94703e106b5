/*
 * Loads a saved post into the form and sends the changes back. `onInit` fills the form from what
 * was written last, with the type set by the subclass, and keeps a copy of the result so that
 * `onBack` can tell whether something has changed. Saving may ask the server twice, the second
 * time with consent to take the post offline. Once that is through, the event is fired, the
 * outcome is told and the page closes.
 */
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { PostInfoModel } from "@/model/post_info_model";
import type { PublishedPost } from "@/model/published_post";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { PostType } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { PostForm, tellPublished } from "./post_form";

const OFFLINE = {
  title: "提交后职位将暂时下线",
  content: "本次修改需要审核，审核期间求职者看不到该职位，通过后自动开放。",
  okText: "提交审核",
  cancelText: "取消",
};

/** Changes a saved post. */
abstract class PostEditLogic implements Logic {
  page!: PageOf<"/job_management/talent/post_edit_full">;
  readonly form = new PostForm();
  abstract readonly type: number;
  /** The post as it came. */
  private stored = "";

  readonly savePublishPost = new Task(
    async () => {
      if (!this.form.isComplete) return;
      // Whoever has left meanwhile learns what came of it.
      let published = await this.update(false);
      // The first call goes out with `mayClose` false. An answer with `wouldClose` leads to the
      // question, and declining it ends the run with the page and its changes still there.
      if (published.wouldClose) {
        if (!(await VelmoraDialog.showAlert(OFFLINE))) return;
        published = await this.update(true);
      }
      EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
      tellPublished(published);
      this.page.close();
    },
    { busy: "" },
  );

  onInit() {
    this.load(this.page.args.data?.lastWritten);
    // Taken after `load` and from `sent`, so the defaults that the form fills in don't count as
    // changes.
    this.stored = JSON.stringify(this.form.sent);
  }

  onBack(): boolean {
    const isChanged = JSON.stringify(this.form.sent) !== this.stored;
    return !isChanged || this.savePublishPost.pending || VelmoraDialog.askToLeave(this.page);
  }

  /** Others read something else than what was written last. */
  get isUnseen(): boolean {
    return !!this.page.args.data?.amended;
  }

  /**
   * `stored` stays as it was, so restored content that differs from it still counts as a change on
   * leaving.
   */
  goBack = () => this.load(this.page.args.data?.publishPostParam);

  private load(post: PostInfoModel | null = null) {
    this.form.load((post ?? new PostInfoModel()).with({ type: this.type }));
  }

  private update(mayClose: boolean): Promise<PublishedPost> {
    const { id, corporationId, corporationName } = this.form.post;
    return granted(
      PostApi.updatePublishPost({
        id: id ?? 0,
        corporationId: corporationId ?? 0,
        corporationName: corporationName ?? "",
        ...this.form.sent,
        mayClose,
      }),
    );
  }
}

export class PublishPostEditFullLogic extends PostEditLogic {
  readonly type: number = PostType.fullTime;
}

export class PublishPostEditPartLogic extends PostEditLogic {
  readonly type: number = PostType.partTime;
}
