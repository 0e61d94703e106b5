/*
 * Keeps a chat's three switches, deletes the chat, and leads on to pages about the other person.
 * The chat is the one in the page's arguments, read through model. The switches are tasks made by
 * switching: each sends the opposite of the value held in options and stores it once the server
 * has agreed, so the options have to be loaded first. Deleting waits for the options as well,
 * because its warning depends on their tagType. Events from the message client reload them while
 * the page is open.
 */
import { makeAutoObservable } from "mobx";
import { DELETES_PAID, deleteChat, PAID } from "@/actions/delete_chat";
import { EventBusController, UpdateUnwantedRecruitersEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { ChatArgModel } from "@/model/chat_arg_model";
import { PostInfoModel } from "@/model/post_info_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { MessageApi } from "@/net/apis/message_api";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { AppNavigator } from "@/routes/app_navigator";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { InappropriateType } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** What can be on or off in a chat, by the server's names. */
type ChatOption = "topStatus" | "blockStatus" | "inappropriateStatus";

/** What somebody does with a chat as a whole, in either role. */
export class ChatSetLogic implements Logic {
  /**
   * Not set in the constructor, so model may be read inside the callbacks below, but not while the
   * fields are being made.
   */
  page!: PageOf<"/jobhunter/conversation/chat_set">;
  /**
   * Read once when the logic is made; a userInfo set in the controller later is not seen here.
   */
  private readonly userInfo = find(ProfileController).userInfo;
  readonly isJobSeeker = find(ProfileController).roleType === RoleType.Jobhunter;

  readonly options = new Loaded<Record<ChatOption, boolean> & { tagType?: unknown }>(async () => {
    const status = await granted(MessageApi.getOptionsStatus(this.model.chatSessionId ?? 0));
    // Just the number 1 means on; 0, a missing field or an empty answer all mean off.
    const isOn = (option: ChatOption) => status?.[option] === 1;
    return {
      topStatus: isOn("topStatus"),
      blockStatus: isOn("blockStatus"),
      inappropriateStatus: isOn("inappropriateStatus"),
      tagType: status?.tagType,
    };
  });

  readonly setTopStatus = this.switching("topStatus", (isOn) =>
    MessageApi.messageTop(this.model.chatSessionId ?? 0, isOn ? 1 : 0),
  );
  /**
   * Blocking goes by the message names of both users, not by the session id that the top switch
   * uses.
   */
  readonly setChatBlock = this.switching("blockStatus", (isOn) =>
    MessageApi.setChatBlock(this.userInfo?.hxUname ?? "", this.model.targetHxId ?? "", isOn ? "block" : "unblock"),
  );
  readonly setInappropriateStatus = this.switching("inappropriateStatus", async (isOn) => {
    const { targetUserId: recruiterUserId } = this.model;
    const status = isOn ? 1 : 0;
    const reply = await CorrelationApi.savaInappropriate(status, InappropriateType.recruiter, { recruiterUserId });
    // Fired only on success, so that listeners do not act on a refused change. The reply is
    // returned in both cases, for switching to deal with the refusal.
    if (reply.isSuccess) EventBusController.eventBus.fire(new UpdateUnwantedRecruitersEvent());
    return reply;
  });

  readonly messageDel = new Task(async (ask) => {
    // Waits until the options are known, since tagType picks the warning and is passed on to
    // deleteChat. If there are none, tagType is undefined and the plain warning is used.
    const { tagType } = (await ask(VelmoraLoading.during(this.options.known()))) ?? {};
    const content = tagType === PAID ? DELETES_PAID : "将对方从你的列表中删除，同时删除聊天记录";
    if (!(await ask(VelmoraDialog.showAlert({ content })))) return;
    // Reached only after a yes. The way home comes after the deletion, so a failure leaves the
    // user on this page.
    const { targetHxId, targetUserId } = this.model;
    await ask(VelmoraLoading.during(deleteChat(targetHxId, targetUserId, tagType)));
    navigator.backTo("/jobhunter/home");
  });

  constructor() {
    // autoBind lets the view pass methods such as onTapAvatar as plain handlers without losing
    // this.
    makeAutoObservable<this, "userInfo">(this, { page: false, userInfo: false }, { autoBind: true });
  }

  /** Another phone of the user's may switch them too. */
  onInit() {
    // Reloads on updates whose read is null, and only if options were loaded before; the listener
    // ends with the page.
    this.page.whileOpen(
      imClient.events.on(
        ConversationsUpdated,
        ({ read }) => read === null && this.options.value && this.options.load(),
      ),
    );
  }

  get model(): ChatArgModel {
    return this.page.args.data;
  }

  /** Turns an option over, once the server has done so. */
  private switching(option: ChatOption, send: (isOn: boolean) => Promise<ApiResponse>) {
    // With topStatus false, messageTop is sent with 1 and true is stored afterwards. A refusal is
    // thrown by granted before the set, so the old value stays.
    return new Task(
      async (ask) => {
        // Request and stored value both come from this one snapshot, so they agree even if options
        // are reloaded during the wait. The other options and tagType are carried over unchanged.
        const { value } = this.options;
        if (!value) return;
        await ask(granted(send(!value[option])));
        this.options.set({ ...value, [option]: !value[option] });
      },
      { busy: "" },
    );
  }

  /**
   * The other person is a recruiter for a job seeker and a talent for a recruiter, so the same
   * avatar leads to different pages.
   */
  onTapAvatar() {
    if (this.isJobSeeker) this.toContactsInfo();
    else this.toTalentPositionInfo();
  }

  /** What else the recruiter is looking for people for. */
  private toContactsInfo() {
    // The post is put together from the chat's arguments, not fetched: the recruiter's company,
    // name, job and avatar go under the names a post has for them.
    const { publishPostId, targetCompany, targetAvatar, targetName, targetJob, targetUserId } = this.model;
    const post = new PostInfoModel({
      id: publishPostId,
      corporationName: targetCompany,
      avatar: targetAvatar,
      outName: targetName,
      outPost: targetJob,
      belonger: targetUserId,
      online: false,
      latest: true,
    });
    void AppNavigator.toRecruiterOtherPost(post);
  }

  private toTalentPositionInfo() {
    const { targetUserId, resumeId, publishPostId } = this.model;
    // Ids missing from the arguments are passed as 0.
    void RecruiterNavigator.toTalentPositionInfo(targetUserId ?? 0, resumeId ?? 0, publishPostId ?? 0);
  }

  toChatRecord() {
    void AppNavigator.toChatNearRecord(this.model);
  }

  toPrivacyStatus() {
    void AppNavigator.toPrivacyStatus(this.model);
  }

  toReportComplaint() {
    const { targetUserId, targetName, resumeId, publishPostId } = this.model;
    void AppNavigator.toChatReportPage(targetUserId ?? 0, targetName ?? "", resumeId ?? 0, publishPostId ?? 0);
  }
}
