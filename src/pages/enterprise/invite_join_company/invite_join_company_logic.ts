/*
 * Keeps the form for an invitation and runs the two answers to it. Joining checks the fields, asks
 * for consent if another company would be left, and only then sends the accept step; refusing
 * sends the invitation's id alone. Both go through flowStep and share one form, which is named
 * after the invitation's id.
 */
import { makeAutoObservable } from "mobx";
import { chooseAvatar } from "@/actions/choose_avatar";
import { ProfileController } from "@/controller/profile_controller";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { quote } from "@/shared/sentence";
import { RegExpUtils } from "@/texts/regexp_utils";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { flowStep } from "../flow";
import { FlowForm } from "../flow_form";

/** A colleague's invitation, to be accepted or refused before anything else. */
export class InviteJoinCompanyLogic {
  private readonly inviteId = find(ProfileController).inviteJoinCompanyId ?? "";
  readonly companyInfo = new Loaded(() => granted(CompanyApi.inviteJoinCompanyInfo(this.inviteId)));
  readonly form = new FlowForm(`invitation ${this.inviteId}`, { avatar: "", name: "", email: "" });

  private readonly accept = flowStep(
    () => ({ ...this.form.values, inviteId: this.inviteId }),
    CompanyApi.inviteJoinCompany,
    this.form,
  );
  readonly refuseInviteCompany = flowStep(
    () => this.inviteId,
    async (inviteId) => {
      const reply = await CompanyApi.inviteRefuseJoinCompany(inviteId);
      const token = reply.responseData?.token;
      // A refusal can bring a new token, which is stored before the reply goes back to flowStep.
      if (typeof token === "string") find(ProfileController).token = token;
      return reply;
    },
    this.form,
  );

  /** Who works for another company leaves it with this. */
  readonly joinCompany = new Task(async (ask) => {
    const { avatar, name, email } = this.form.values;
    if (!avatar) return VelmoraToast.show("请上传头像");
    if (!name) return VelmoraToast.show("请输入您的真实姓名");
    if (!RegExpUtils.matchEmail(email)) return VelmoraToast.show("请输入正确的邮箱");
    const { cname, leaves, interviews, offers } = (await ask(this.companyInfo.known())) ?? {};
    // Counts of 0 or undefined are filtered out: 2 interviews and 0 offers add "2场面试会取消" and
    // nothing about offers.
    const ends = [interviews && `${interviews}场面试会取消`, offers && `${offers}份录用邀约会取消`];
    const all = ["您在那里发布的职位会关闭", ...ends].filter(Boolean).join("，");
    const content = `加入${quote(cname ?? "")}后，您将离开${quote(leaves ?? "")}，${all}。`;
    // Who leaves no company is not asked.
    if (leaves && !(await ask(VelmoraDialog.showNormalAlert({ title: "确定加入新企业吗?", content })))) return;
    await this.accept.run();
  });

  readonly chooseAvatar = new Task(async (ask) => {
    const avatar = await ask(chooseAvatar(false));
    if (avatar) this.form.change({ avatar });
  });

  constructor() {
    makeAutoObservable(this, { form: false }, { autoBind: true });
  }

  get canSubmit(): boolean {
    // Checks for empty fields only; the email's form is checked in joinCompany.
    return Object.values(this.form.values).every((value) => value !== "");
  }
}
