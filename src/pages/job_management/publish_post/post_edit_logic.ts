import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { PostStatus, PostType } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PostForm } from "./post_form";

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
      await this.update(); // whoever has left meanwhile learns what came of it
      const isRefused = this.form.post.status === PostStatus.REVIE_FAILD;
      VelmoraToast.show(isRefused ? "已提交审核，通过后自动开放" : "发布成功");
      this.page.close();
    },
    { busy: "" },
  );

  onInit() {
    const post = this.page.args.data?.publishPostParam ?? new PostInfoModel();
    this.form.load(post.with({ type: this.type }));
    this.stored = JSON.stringify(this.form.sent);
  }

  onBack(): boolean {
    const isChanged = JSON.stringify(this.form.sent) !== this.stored;
    return !isChanged || this.savePublishPost.pending || VelmoraDialog.askToLeave(this.page);
  }

  private async update() {
    const { id, corporationId, corporationName } = this.form.post;
    await granted(
      PostApi.updatePublishPost({
        id: id ?? 0,
        corporationId: corporationId ?? 0,
        corporationName: corporationName ?? "",
        ...this.form.sent,
      }),
    );
    EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
  }
}

export class PublishPostEditFullLogic extends PostEditLogic {
  readonly type: number = PostType.fullTime;
}

export class PublishPostEditPartLogic extends PostEditLogic {
  readonly type: number = PostType.partTime;
}
