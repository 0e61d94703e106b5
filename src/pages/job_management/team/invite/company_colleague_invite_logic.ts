/*
 * Collects a phone number and a duty, then invites that person by text message or by a QR code.
 * Both ways stop early when something is missing, and both ask the server for a token through
 * `check`. The text message hands that token to the invite call, while the QR code is drawn from
 * it.
 */
import { makeAutoObservable, observableRef } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { Task } from "@/core/task";
import type { DefaultModel } from "@/model/default_model";
import { granted } from "@/net/api_response";
import { ColleagueApi } from "@/net/apis/colleague_api";
import { savePicture } from "@/platform/media/save_picture";
import { tellSaved } from "@/widgets/in_browser";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { DutyListBottomSheet } from "../duty_sheet";
import { confirmSms, showQrCode } from "./invitation_dialogs";
import { qrPicture } from "./qr_picture";

const [BY_SMS, BY_QR_CODE] = [1, 2];

/** Invites whoever has a phone number to be a colleague with a certain duty. */
export class CompanyColleagueInviteLogic implements Logic {
  page!: Layer;
  phone = "";
  duty: DefaultModel | null = null;

  readonly chooseDuty = new Task(async (ask) => {
    // A sheet that gives back null or undefined leaves the earlier duty in place.
    this.duty = (await ask(DutyListBottomSheet.show({ selected: this.duty }))) ?? this.duty;
  });

  readonly inviteBySms = new Task(async (ask) => {
    if (!this.isComplete() || !(await ask(confirmSms(this.phone)))) return;
    // One loading display covers both requests, as the invite call needs the token from `check`
    // first.
    const send = async () => granted(ColleagueApi.invite(await this.check(BY_SMS)));
    await ask(VelmoraLoading.during(send()));
    this.page.close();
    VelmoraToast.show("邀请成功!");
  });

  readonly inviteByQrCode = new Task(async (ask) => {
    if (!this.isComplete()) return;
    const token = await ask(VelmoraLoading.during(this.check(BY_QR_CODE)));
    const code = await ask(qrPicture(token, "invite_colleague.png"));
    // A cancelled save brings the same code back for another try, without a new token. Any other
    // ending, or declining the dialog, ends the task.
    while (await ask(showQrCode(code, this.phone))) {
      const ending = await ask(savePicture(code));
      tellSaved(ending, "保存成功");
      if (ending !== "cancelled") return;
    }
  });

  constructor() {
    // The duty is replaced whole, so it is watched by reference and its own fields are left as
    // they are.
    makeAutoObservable(this, { page: false, duty: observableRef }, { autoBind: true });
  }

  private isComplete(): boolean {
    const missing = this.phone === "" ? "请输入手机号" : this.duty === null ? "请选择职务" : null;
    if (missing) VelmoraToast.show(missing);
    return !missing;
  }

  private check = (mode: number) => granted(ColleagueApi.checkInvite(mode, this.phone, this.duty?.code ?? 0));
}
