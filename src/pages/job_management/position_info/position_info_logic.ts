import { makeAutoObservable } from "mobx";
import { CommonUtils } from "@/actions/common_utils";
import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { ResumeNoteModel } from "@/model/resume_note_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { ResumeApi } from "@/net/apis/resume_api";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { AppNavigator } from "@/routes/app_navigator";
import { collectTalent } from "../talents/collect_talent";
import { chatWithTalent, inappropriateTalent, talentChat } from "../talents/talent_actions";

const CHAT = "/jobhunter/chat/chat_view";

/** A talent's resume as a recruiter sees it, for one of their posts. */
export class PositionInfoLogic implements Logic {
  page!: PageOf<"/job_management/talent/position_info">;
  /** How far the two have come, and the talent's resume file. */
  readonly contact = new Loaded(() => this.getContact());
  readonly resume = new Loaded(
    async () => {
      const { userId, resumeId, postId } = this.page.args;
      void this.contact.load();
      const resume = await granted(ResumeApi.getResumeNote(userId, resumeId, postId));
      this.talentName = resume.hxUserName;
      return resume;
    },
    { mayEnd: true },
  );
  /** What the list has told. Whoever was found by a search may not be recognised yet, and waits for the whole. */
  get known() {
    const { isSearchPage, known } = this.page.args;
    return isSearchPage ? undefined : known;
  }

  /** At the message service; known also while the resume is hidden again. */
  private talentName: string | null = null;
  /** What has been done about the talent since, here or elsewhere. */
  private changes: { isFirstChat?: boolean; collected?: number; inappropriate?: number } = {};
  /** What a tap on collect has sent, until the answer comes. */
  private collecting: number | null = null;
  /** The line that says that there is no resume file may stand there. */
  showNoResumeButton = true;
  private readonly chat = chatWithTalent();
  private readonly marking = inappropriateTalent({ saysDone: true });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(
      EventBusController.eventBus.on(UpdateTalentEvent, this.follow),
      imClient.events.on(ConversationsUpdated, this.followTalent),
    );
  }

  /** Whoever comes back from the chat may have been given a resume file there. */
  onUncovered() {
    if (this.resume.value) void this.contact.load();
  }

  private follow({ userId, change }: UpdateTalentEvent) {
    if (userId !== this.page.args.userId) return;
    if ("inappropriate" in change && change.positionId !== 0 && change.positionId !== this.page.args.postId) return;
    this.changes = { ...this.changes, ...change };
  }

  /** They may be at work on their resume while it is read, or hide it for a while; or another phone has marked them. */
  private async followTalent(news: ConversationsUpdated) {
    if (!this.talentName || !news.isAbout(this.talentName)) return;
    const { changes } = this;
    await this.resume.load();
    if (this.changes === changes && this.resume.state === "ready") this.changes = {};
  }

  private async getContact() {
    const { userId } = this.page.args;
    const { dignity, userId: ownId } = find(ProfileController).userInfo ?? {};
    const [files, { isFirstChat, chatSessionId, positionId }] = await Promise.all([
      granted(ChatApi.getOhterResumeFileList(userId)),
      granted(ChatApi.isFirstChat(String(dignity ?? ""), String(userId), String(ownId ?? ""))),
    ]);
    const session = isFirstChat ? null : await granted(ChatApi.getChatSessionStatus(String(chatSessionId)));
    const isReceived = session?.resumeStatus === 2;
    const received = isReceived ? files.find(({ url }) => url === session.resumeFileUrl) : undefined;
    const file = received ?? files[0] ?? null;
    return { isFirstChat, positionId, file, canViewResume: isReceived && !!file?.url };
  }

  /** Also while nobody knows; no longer once a chat card has paid for it. */
  get isFirstChat(): boolean {
    return this.changes.isFirstChat ?? this.resume.value?.isFirstChat !== false;
  }

  /** Found through the search and not paid for yet: nobody to be recognised. */
  get isMasked(): boolean {
    return this.page.args.isSearchPage && this.isFirstChat;
  }

  get collected(): number {
    return this.collecting ?? this.changes.collected ?? this.resume.value?.collected ?? 0;
  }

  get inappropriate(): number {
    return this.changes.inappropriate ?? this.resume.value?.inappropriate ?? 0;
  }

  readonly toChatDetails = new Task(async () => {
    const { userId, hxUserName, nickName, avatar, id, jobExpectationList } = this.resume.value ?? {};
    if (!userId) return;
    const chat = talentChat({
      targetUserId: userId,
      targetHxId: hxUserName,
      targetName: nickName,
      targetAvatar: avatar,
      resumeId: id,
      publishPostId: this.page.args.postId || this.contact.value?.positionId,
      targetPostName: jobExpectationList?.[0]?.postName,
    });
    const open = navigator.layers.findLast(({ name }) => name === CHAT);
    if (open?.args.arg?.targetUserId === userId) return navigator.backTo(CHAT);
    await this.chat.run(chat, { isMasked: this.isMasked, hasTalked: this.contact.value?.isFirstChat === false });
  });

  /** The tap shows at once. */
  readonly setCollection = new Task(async () => {
    const { userId } = this.resume.value ?? {};
    if (!userId) return;
    const status = this.collected === 0 ? 1 : 0;
    this.collecting = status;
    try {
      await collectTalent(userId, this.page.args.postId, status);
    } finally {
      this.collecting = null;
    }
  });

  setInappropriate(): Promise<void> | undefined {
    const { userId } = this.resume.value ?? {};
    if (userId) return this.marking.run(userId, this.page.args.postId, this.inappropriate === 0 ? 1 : 0);
  }

  report() {
    const { userId, hxUserName, id } = this.resume.value ?? {};
    if (userId) void AppNavigator.toChatReportPage(userId, hxUserName ?? "", id ?? 0, this.page.args.postId);
  }

  hideNoResume() {
    this.showNoResumeButton = false;
  }

  /** Opens the talent's resume file, or asks for it in the chat. */
  tapResumeFile() {
    const { file, canViewResume } = this.contact.value ?? {};
    if (canViewResume) CommonUtils.openResumeFile(file?.fileName ?? "", file?.url ?? "");
    else void this.toChatDetails.run();
  }
}

/** The first character of a name, with a star for each further one. */
export function maskedName({ nickName }: Pick<ResumeNoteModel, "nickName">): string {
  const [first = "", ...others] = nickName ?? "";
  return first + "*".repeat(others.length);
}
