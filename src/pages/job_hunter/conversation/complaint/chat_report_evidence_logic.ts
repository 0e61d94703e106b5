/*
 * Sends a complaint, with a text and pictures, and closes the page once it has been accepted.
 * submit checks the text, waits for the server and then for the thanks; a refusal ends it before
 * these, and the page stays open for another try.
 */
import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, type PageOf } from "@/core/navigator";
import { Task } from "@/core/task";
import { ApiResponse, granted, Once } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { showComplaintThanks } from "./complaint_thanks";

/** What happened, in the complainant's words and pictures. */
export class ChatReportEvidenceLogic implements Logic {
  page!: PageOf<"/jobhunter/conversation/chat_report_evidence">;
  description = "";
  imgUrls: string[] = [];
  /**
   * One for the life of the logic, so that a second try knows of the first.
   */
  private readonly sending = new Once();

  readonly submit = new Task(async (ask) => {
    if (this.description === "") return VelmoraToast.show("请填写补充说明");
    await ask(VelmoraLoading.during(granted(this.submitComplaintRecord())));
    await ask(showComplaintThanks());
    this.page.close();
  });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /** What an earlier try may have brought to the server is not sent again. */
  private submitComplaintRecord() {
    const { userId, hxUname } = find(ProfileController).userInfo ?? {};
    const { respondent, respondentHx, typeId, reasonIds, resumeId, positionId } = this.page.args;
    // The sending and the check below use this one text, even if the field is changed meanwhile.
    const { description: reasonContent } = this;
    // Two pictures give [a.png, b.png], without quotes; none give [].
    const imgUrls = `[${this.imgUrls.join(", ")}]`;
    const about = { respondent, respondentHx, resumeId, positionId, typeId };
    return this.sending.run(
      () =>
        MessageApi.submitComplaintRecord({
          complainant: userId,
          complainantHx: hxUname,
          imgUrls,
          reasonContent,
          reasonIds,
          ...about,
        }),
      async () => {
        const { records } = await granted(MessageApi.getReportRecordList(1));
        // Only the newest report is compared: the same respondent and the same text mean that it
        // arrived, and an empty ApiResponse then stands for the server's answer.
        const newest = records?.[0];
        const isThis = newest?.respondentId === respondent && newest.remark === reasonContent;
        return isThis ? new ApiResponse() : null;
      },
    );
  }
}
