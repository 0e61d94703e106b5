import { makeAutoObservable } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { pause } from "@/core/pause";
import { Task } from "@/core/task";
import { OpinionModel } from "@/model/opinion_model";
import { granted } from "@/net/api_response";
import { FeedbackApi } from "@/net/apis/feedback_api";
import { once } from "@/net/idempotency";
import { RegExpUtils } from "@/texts/regexp_utils";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** How long the thanks can be read before the page closes. */
const THANKS = 2000;

export class FeedbackLogic implements Logic {
  page!: Layer;
  selectedTypeIndex = 0;
  content = "";
  phone = "";
  imageUrls: string[] = [];
  private readonly send = once(FeedbackApi.submit);

  /** Runs until the page has closed, so that a second tap sends nothing more. Whoever has left learns what came of it. */
  readonly submit = new Task(async (ask) => {
    const mistake = this.validate();
    if (mistake) return VelmoraToast.show(mistake);
    const opinion = new OpinionModel({
      type: this.selectedTypeIndex,
      opinionText: this.content,
      pictureUrl: this.imageUrls,
      phoneNumber: this.phone,
    });
    await VelmoraLoading.during(granted(this.send(opinion)), "提交中...");
    VelmoraToast.show("反馈成功! 感谢您的反馈!");
    await ask(pause(THANKS));
    this.page.close(true);
  });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /** What keeps the form from being sent. */
  validate(): string | null {
    if (this.content === "") return "内容不能为空!";
    if (this.phone !== "" && !RegExpUtils.matchPhone(this.phone)) return "手机号格式不正确!";
    return null;
  }

  get hasContent(): boolean {
    return this.content !== "" || this.imageUrls.length > 0;
  }

  onBack(): boolean {
    return this.submit.pending || !this.hasContent || VelmoraDialog.askToLeave(this.page);
  }
}
