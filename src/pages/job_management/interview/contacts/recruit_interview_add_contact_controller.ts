import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import type { PageOf } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted, Once } from "@/net/api_response";
import { InterViewApi } from "@/net/apis/interview_api";
import { RegExpUtils } from "@/utils/regexp_utils";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Adds one of the recruiter's contacts, or changes the one that the page was opened with. */
export class RecruitInterviewAddContactController implements Logic {
  page!: PageOf<"/job_management/interviewContactPage">;
  name = "";
  phone = "";
  private readonly adding = new Once();

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.name = this.page.args.contact?.name ?? "";
    this.phone = this.page.args.contact?.phone ?? "";
  }

  get isNew(): boolean {
    return !this.page.args.contact;
  }

  get canSave(): boolean {
    return this.name !== "" && RegExpUtils.matchPhone(this.phone);
  }

  readonly onSave = new Task(
    async (ask) => {
      if (!this.canSave) return;
      const { phone, name } = this;
      const { contact } = this.page.args;
      const saved = contact
        ? InterViewApi.editUserContact({ ...contact.toJson(), phone, name })
        : this.adding.run(
            () => InterViewApi.addUserContact({ phone, name }),
            () => this.findAdded(),
          );
      await ask(granted(saved));
      VelmoraToast.show(contact ? "修改成功" : "添加成功");
      this.page.close();
    },
    { busy: "" },
  );

  private async findAdded() {
    const reply = await InterViewApi.getUserContactList();
    const isThere = reply.responseData?.some(({ name, phone }) => name === this.name && phone === this.phone);
    return isThere || reply.isLost ? { ...reply, responseData: null } : null;
  }
}
