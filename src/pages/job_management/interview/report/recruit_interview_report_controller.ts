import { makeAutoObservable, observableRef } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, type PageOf } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted, Once } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { MessageApi } from "@/net/apis/message_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** The server's numbers: of the kind of complaint, and of the dictionary with its reasons. */
const NO_SHOW = 12;

/** The recruiter complains of somebody who did not come to the interview. */
export class RecruitInterviewReportController implements Logic {
  page!: PageOf<"/job_management/interviewReportPage">;
  readonly reasons = new Loaded(() => granted(DictionaryApi.getDictList(NO_SHOW)));
  /** The code of the chosen one. */
  reason: number | null = null;
  content = "";
  imgUrls: readonly string[] = [];
  private readonly sending = new Once();

  constructor() {
    makeAutoObservable<this, "sending">(
      this,
      { page: false, sending: false, imgUrls: observableRef },
      { autoBind: true },
    );
  }

  get isComplete(): boolean {
    return this.reason !== null && this.content !== "" && this.imgUrls.length > 0;
  }

  setImages(addresses: string[]) {
    this.imgUrls = addresses;
  }

  readonly submitComplaintRecord = new Task(async (ask) => {
    if (!this.isComplete) return;
    const { userId = null, hxUname = null } = find(ProfileController).userInfo ?? {};
    const { interviewTime: _, ...about } = this.page.args;
    const complaint = {
      complainant: userId,
      complainantHx: hxUname,
      imgUrls: `[${this.imgUrls.join(", ")}]`,
      reasonContent: this.content,
      reasonIds: this.reason,
      ...about,
      typeId: NO_SHOW,
    };
    const sent = this.sending.run(() => MessageApi.submitComplaintRecord(complaint), this.findSent);
    await ask(VelmoraLoading.during(granted(sent)));
    await VelmoraDialog.showAlert({ content: "您的申请已提交，平台会尽快处理", okText: "确定", isShowCancel: false });
    this.page.close();
  });

  private async findSent() {
    const reply = await MessageApi.getReportRecordList(1);
    const isThere = reply.responseData?.records?.some(
      ({ respondentId, remark }) => respondentId === this.page.args.respondent && remark === this.content,
    );
    return isThere || reply.isLost ? { ...reply, responseData: null } : null;
  }
}
