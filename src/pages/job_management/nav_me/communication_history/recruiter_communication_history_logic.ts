/*
 * Loads the talents a recruiter has talked with, page by page, and narrows them by post, job
 * status, time of the chat or name. One request object holds all these conditions. Every change to
 * it goes through sift, which replaces the request and starts the list again, and the getters for
 * the buttons read the same object.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import {
  type TalentChatHistoryListModelRecords as Talent,
  TalentChatHistoryRequest,
} from "@/model/message/interest_model";
import { MessageApi } from "@/net/apis/message_api";
import { pageOf } from "@/net/list_reply";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { showOptionFilter } from "@/widgets/filter/option_filter";
import { PostListBottomSheet } from "@/widgets/posts/choose_own_post";
import { knownOf } from "../../talents/known_talent";
import { followResumes } from "../../talents/talent_actions";

/** By the server's names and values. */
const groups = {
  jobWantedStatus: {
    title: "求职状态",
    options: ["离职随时到岗", "在职月内到岗", "在职考虑机会", "在职暂不考虑"].map((name, value) => ({ name, value })),
  },
  chatTime: {
    title: "聊天状态",
    options: ["7天内", "30天内", "90天内"].map((name, value) => ({ name, value })),
  },
};

/**
 * Tests for null and not for falsiness, because 0 is a real option: chosenIn(0) gives [0], the
 * first entry of its group, and chosenIn(null) gives [].
 */
const chosenIn = (value: number | null) => (value === null ? [] : [value]);

/** The talents with whom the recruiter has talked, the latest first. */
export class RecruiterCommunicationHistoryLogic implements Logic {
  page!: Layer;
  /** What stands in the search field. */
  typed = "";
  /**
   * Holds the conditions without page or recruiter; those two are filled in for each call.
   */
  private request = new TalentChatHistoryRequest({ pageSize: 10 });

  /**
   * The user id is read anew for each page. With pages at 3, page 2 leaves more to load and page 3
   * is the last; a missing count is taken as 0 and ends the list after the first page.
   */
  readonly talents = new PagedList<Talent>(
    (pageNum) => {
      const recruiterId = find(ProfileController).userInfo?.userId ?? null;
      const call = MessageApi.getTalentChatHistoryList(this.request.with({ recruiterId, pageNum }));
      return pageOf(call, ({ records, pages }) => ({ rows: records, last: pageNum >= (pages ?? 0) }));
    },
    ({ id }) => id,
  );

  /**
   * Closing the sheet changes nothing, while a post with a null id removes the condition.
   */
  readonly choosePost = new Task(async (ask) => {
    const post = await ask(PostListBottomSheet.filter(this.request.positionId));
    if (post) this.sift({ positionId: post.id });
  });

  readonly filter = new Task(async (ask) => {
    const { jobWantedStatus, chatTime } = this.request;
    const chosen = await ask(
      showOptionFilter(groups, { jobWantedStatus: chosenIn(jobWantedStatus), chatTime: chosenIn(chatTime) }),
    );
    // An empty choice becomes null. It has to be ?? here, since || would also turn the first
    // option, 0, into null.
    if (chosen) this.sift({ jobWantedStatus: chosen.jobWantedStatus[0] ?? null, chatTime: chosen.chatTime[0] ?? null });
  });

  constructor() {
    // request is private, so it must be named in the type argument before it can be annotated. As
    // a reference, it is tracked when replaced as a whole; changing a field in place would redraw
    // nothing.
    makeAutoObservable<this, "request">(this, { page: false, request: observableRef }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(followResumes(() => [this.talents]));
  }

  /**
   * Compares strictly with null, so an unset positionId must be null; undefined would count as
   * chosen.
   */
  get isPostChosen(): boolean {
    return this.request.positionId !== null;
  }

  get isSifted(): boolean {
    return this.request.jobWantedStatus !== null || this.request.chatTime !== null;
  }

  /**
   * Leaves talentName alone, so a search by name outlasts the clearing.
   */
  clearFilter() {
    this.sift({ positionId: null, jobWantedStatus: null, chatTime: null });
  }

  /**
   * Typing by itself loads nothing; the text enters the request here.
   */
  search() {
    this.sift({ talentName: this.typed });
  }

  /**
   * The new request must be in place before the restart, because the loader reads this.request
   * when it asks for a page. Conditions not named in the change are kept.
   */
  private sift(change: Partial<TalentChatHistoryRequest>) {
    this.request = this.request.with(change);
    void this.talents.restart();
  }

  /**
   * Without a userId the tap does nothing. The two zeros mean that no particular résumé or post is
   * passed along.
   */
  toTalentPositionInfo(talent: Talent) {
    if (talent.userId) void RecruiterNavigator.toTalentPositionInfo(talent.userId, 0, 0, { known: knownOf(talent) });
  }
}
