/*
 * Confirms the handover of the administrator's role. `send` asks for a code, the page writes what
 * is typed into `code`, and `confirm` sends it with the user id from the page's arguments, then
 * signs the user out.
 */
import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { ColleagueTransferAdminApi } from "@/net/apis/colleague_api";
import { SMSApi } from "@/net/apis/sms_api";
import { once } from "@/net/idempotency";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** The administrator hands the role over with a code that was sent to their own phone. */
export class DoTransferAdminLogic implements Logic {
  page!: PageOf<"/job_management/me/company_manage/do_transfer_admin">;
  code = "";
  /**
   * Wrapped once for each logic object, so repeated tries go through the same wrapper.
   */
  private readonly handOver = once(ColleagueTransferAdminApi.doTransferAdmin);

  constructor() {
    // The type argument lets the private `handOver` be named among the exceptions.
    makeAutoObservable<this, "handOver">(this, { page: false, handOver: false }, { autoBind: true });
  }

  /** True when a code is on its way. */
  async send(): Promise<boolean> {
    const { isSuccess, msg } = await VelmoraLoading.during(SMSApi.changeAd());
    if (isSuccess) VelmoraToast.show("发送成功");
    else VelmoraToast.failed(msg);
    return isSuccess;
  }

  readonly confirm = new Task(async () => {
    // An empty code ends here, before any request is made.
    if (this.code === "") return VelmoraToast.show("请输入验证码");
    await granted(VelmoraLoading.during(this.handOver(this.code, this.page.args.userId)));
    // Signing out waits until this message is closed, so that it can be read first.
    await VelmoraDialog.showAlert({ title: "转让成功", content: "转让成功!", okText: "确定", isShowCancel: false });
    find(ProfileController).loginOut();
  });
}
