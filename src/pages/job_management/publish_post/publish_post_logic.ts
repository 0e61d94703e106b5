/*
 * Takes a new post from its first form to the server. The page fills in the shared form,
 * toSavePublishPost turns it into plain basics and opens the second step with them, and
 * savePublishPost sends basics and form together. What is typed meanwhile is kept in one of two
 * ways, chosen by isFirst when the page starts.
 */
import { makeAutoObservable, reaction } from "mobx";
import { offerNotices } from "@/actions/offer_notices";
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import { keepWritten } from "@/controller/keep_written";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { PostApi } from "@/net/apis/post_api";
import { OnceAdded } from "@/net/idempotency";
import { FlowForm } from "@/pages/enterprise/flow_form";
import { restore } from "@/platform/storage/preferences";
import type { PostBasics } from "@/routes/pages";
import { PostStatus, PostType } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PostForm, tellPublished } from "./post_form";

/** Publishing a post. The second step fills in the same form, so that going back and forth loses nothing. */
export class PublishPostLogic implements Logic {
  page!: PageOf<"/job_management/publish_post">;
  readonly form = new PostForm();
  /** Of a newcomer's first post, as `PostForm.written`: it outlives the app, as all that is typed on their road does. */
  private readonly draft = new FlowForm("first post", { written: "" });
  private readonly publishing = new OnceAdded(() => granted(MessageApi.getPositionFilter()));

  /** Also ends what a second step has begun that is left meanwhile; whoever has left both still learns what came of it. */
  readonly savePublishPost = new Task(
    async (_, basics: PostBasics) => {
      if (!this.form.isComplete) return;
      // A rejection here skips everything below, so a newcomer's draft stays for another try.
      const published = await granted(this.publish(basics));
      if (this.isFirst) this.draft.taken();
      tellPublished(published);
      // The outcome has been told by now; the navigation below is for a page that is still open.
      if (!this.page.isOpen) return;
      if (basics.firstRelease === 1 && basics.type === PostType.fullTime) {
        navigator.backTo("/job_management/talent/publish_post_list", "published");
      }
      // Asked again because going back to the list may have closed this page.
      if (this.page.isOpen) find(ProfileController).toNextPage(0);
      void offerNotices("有人才联系您、接受面试时，手机会马上通知您");
    },
    { busy: "" },
  );

  constructor() {
    // The view passes toSavePublishPost on as a bare function, which works because autoBind ties
    // it to this object.
    makeAutoObservable(this, { page: false, form: false }, { autoBind: true });
  }

  onInit() {
    if (this.isFirst) {
      restore(this.draft.values.written, { read: this.form.continueFrom });
      // The reaction skips the value it starts with and writes later changes to the draft; its
      // disposer goes to whileOpen, which ties it to the page.
      this.page.whileOpen(
        reaction(
          () => this.form.written,
          (written) => this.draft.change({ written }),
        ),
      );
    } else {
      keepWritten(this.page, {
        before: find(ProfileController).userInfo?.corporationId,
        written: () => this.form.written,
        // The form is kept as JSON text, so it has to be parsed before the form can go on from it.
        goOn: (written) => this.form.continueFrom(JSON.parse(written)),
      });
    }
    navigator.preload(
      "/job_management/title_of_position",
      "/job_management/job_description",
      "/job_management/publish_post_full",
      "/job_management/publish_post_part",
    );
  }

  /** Nothing lies below a newcomer's first post. */
  get isFirst(): boolean {
    return this.page.args === 0;
  }

  /**
   * Leaving needs no question on a first post, on an empty form or while publishing. The question
   * stands last, so the dialog opens when none of these holds. A form with just a type or a red
   * packet chosen still counts as empty.
   */
  onBack(): boolean {
    const { postName, title, postDuty } = this.form.post;
    const isEmpty = !postName && !title && !postDuty;
    return this.isFirst || isEmpty || this.savePublishPost.pending || VelmoraDialog.askToLeave(this.page);
  }

  toSavePublishPost() {
    const { type, postId, postName, title, postDuty, packetMoney, redPacket } = this.form.post;
    if (!this.form.isBegun) return;
    // A red packet without an amount, be it null or 0, stops here and the second step stays
    // closed.
    if (redPacket && !packetMoney) return VelmoraToast.notice("提示", "红包金额不能为0");
    // The second step gets no nulls: an unset number becomes 0 and an unset text becomes empty.
    const basics: PostBasics = {
      type: type ?? 0,
      postId: postId ?? 0,
      postName: postName ?? "",
      title: title ?? "",
      postDuty: postDuty ?? "",
      packetMoney: packetMoney ?? 0,
      redPacket: redPacket ?? 0,
      firstRelease: this.page.args,
    };
    // Type 0, and so an unset one too, leads to the full-time step; another number leads to the
    // part-time one.
    void navigator.open(type ? "/job_management/publish_post_part" : "/job_management/publish_post_full", basics);
  }

  /** Another try changes what the last one may have published, or closes it: a post keeps its category. */
  private async publish(basics: PostBasics) {
    const { userId, corporationId, corporationName } = find(ProfileController).userInfo ?? {};
    // Later spreads win: basics override what the form sends under the same name, and both
    // override the company fields.
    const details = {
      corporationId: corporationId ?? 0,
      corporationName: corporationName ?? "",
      ...this.form.sent,
      ...basics,
    };
    const reply = await this.publishing.run(
      () => PostApi.savePublishPost(details),
      async (id, { type, postName, status }) => {
        // Same type and category: the earlier post is updated under its id, with the details of
        // this try.
        if (type === basics.type && postName === basics.postName) return PostApi.updatePublishPost({ id, ...details });
        // A refused close must reject here, before null is returned, or two posts could stand open
        // for one form.
        if (status === PostStatus.OPEN) await granted(PostApi.closePost(userId ?? null, id));
        return null;
      },
    );
    // A lost reply may still have published the post, so listeners are told then too.
    if (reply.isSuccess || reply.isLost) EventBusController.eventBus.fire(new UpdateOwnPostsEvent());
    return reply;
  }
}
