/*
 * Fills the form from the contact that the page was given, checks it, and saves it as a new
 * contact or a changed one. The saved contact is handed back by closing the page, so whoever
 * opened it can go on with it.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { InterViewApi } from "@/net/apis/interview_api";
import { OnceAdded } from "@/net/idempotency";
import { RegExpUtils } from "@/texts/regexp_utils";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Adds one of the recruiter's contacts, or changes the one that the page was opened with. */
export class RecruitInterviewAddContactController implements Logic {
  page!: PageOf<"/job_management/interviewContactPage">;
  name = "";
  phone = "";
  /**
   * Knows the contacts by their ids, so that a repeated save after a lost answer changes the one
   * already added instead of adding another.
   */
  private readonly adding = new OnceAdded(async () =>
    ((await granted(InterViewApi.getUserContactList())) ?? []).map(({ contactsId }) => ({ id: contactsId })),
  );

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
    return this.name.trim() !== "" && RegExpUtils.matchPhone(this.phone);
  }

  readonly onSave = new Task(
    async (ask) => {
      // Checked here too, not just by the button.
      if (!this.canSave) return;
      const { phone, name } = this;
      const { contact } = this.page.args;
      // The old contact comes first, so the entered name and phone replace its own.
      const change = (contactsId: number | null) =>
        InterViewApi.editUserContact({ ...contact?.toJson(), contactsId, phone, name });
      const add = () => InterViewApi.addUserContact({ phone, name });
      const saved = await ask(granted(contact ? change(contact.contactsId) : this.adding.run(add, change)));
      VelmoraToast.show(contact ? "修改成功" : "添加成功");
      this.page.close(saved);
    },
    { busy: "" },
  );
}
