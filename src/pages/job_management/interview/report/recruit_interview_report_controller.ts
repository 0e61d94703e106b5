/*
 * Gathers a reason, a text and photos for a complaint and sends them with the ids from the page's
 * arguments. Reasons load separately from the form's own fields. Submission runs in order: check,
 * send, alert, close; if sending throws, the page stays open with what was entered.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { once } from "@/net/idempotency";
import { sendComplaint } from "@/pages/conversation/complaint/complaint_sending";
import { Category } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** The server's numbers: of the kind of complaint, and of the dictionary with its reasons. */

/** The recruiter complains of somebody who did not come to the interview. */
export class RecruitInterviewReportController implements Logic {
  page!: PageOf<"/job_management/interviewReportPage">;
  readonly reasons = new Loaded(() => granted(DictionaryApi.getDictList(Category.noShow)));
  /** The code of the chosen one. */
  reason: number | null = null;
  content = "";
  imgUrls: string[] = [];
  private readonly send = once(sendComplaint);

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  get isComplete(): boolean {
    // Compared with null because a reason with code 0 would be a choice too.
    return this.reason !== null && this.content !== "" && this.imgUrls.length > 0;
  }

  /**
   * Replaces the whole list, so the caller must pass every address and not just the new one.
   */
  setImages(addresses: string[]) {
    this.imgUrls = addresses;
  }

  readonly submitComplaintRecord = new Task(async (ask) => {
    if (!this.isComplete) return;
    // The time is text for the page to show; the rest of the arguments goes into the complaint.
    const { interviewTime: _, ...about } = this.page.args;
    const { reason: reasonIds, content: reasonContent, imgUrls } = this;
    // The number that fetched the reasons also serves as the type of the complaint.
    const complaint = { ...about, typeId: Category.noShow, reasonIds, reasonContent, imgUrls };
    await ask(VelmoraLoading.during(granted(this.send(complaint))));
    await VelmoraDialog.showAlert({ content: "您的申请已提交，平台会尽快处理", okText: "确定", isShowCancel: false });
    this.page.close();
  });
}
