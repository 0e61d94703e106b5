/*
 * Holds the last step of a complaint: the text and pictures that the form writes, and a task that
 * sends them with the ids from the page's arguments.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { once } from "@/net/idempotency";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { sendComplaint } from "./complaint_sending";
import { showComplaintThanks } from "./complaint_thanks";

/** What happened, in the complainant's words and pictures. */
export class ChatReportEvidenceLogic implements Logic {
  page!: PageOf<"/jobhunter/conversation/chat_report_evidence">;
  description = "";
  imgUrls: string[] = [];
  /**
   * The same complaint sent again after a lost answer counts once; one with other pictures goes
   * out as new.
   */
  private readonly send = once(sendComplaint);

  readonly submit = new Task(async (ask) => {
    if (this.description.trim() === "") return VelmoraToast.show("请填写补充说明");
    // The label is only shown on the form, so it stays out of what is sent.
    const { label: _, ...about } = this.page.args;
    const complaint = { ...about, reasonContent: this.description, imgUrls: this.imgUrls };
    await ask(VelmoraLoading.during(granted(this.send(complaint))));
    await ask(showComplaintThanks());
    this.page.close();
  });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /**
   * Text or a picture makes leaving a question, but not while a submission is pending.
   */
  onBack(): boolean {
    const isEmpty = !this.description && this.imgUrls.length === 0;
    return isEmpty || this.submit.pending || VelmoraDialog.askToLeave(this.page);
  }
}
