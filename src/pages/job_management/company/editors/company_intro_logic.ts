/*
 * Keeps a draft of the company's introduction apart from the text the page was opened with. The
 * draft starts as a copy of the page argument, save sends it and closes the page, and onBack
 * compares the two to learn whether leaving would lose anything.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** What the company says of itself, in one paragraph. */
export class JMEditCompanyIntroController implements Logic {
  page!: PageOf<"/job_management/editCompanyIntroPage">;
  introduction = "";

  readonly save = new Task(
    async (ask) => {
      // Blanks count as nothing only for this check: three spaces are refused, while " abc " is
      // sent with its spaces.
      if (this.introduction.trim() === "") return VelmoraToast.show("请输入公司简介");
      await ask(granted(CompanyApi.updateCompanyIntro(this.introduction)));
      this.page.close();
      VelmoraToast.show("保存成功");
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false });
  }

  onInit() {
    this.introduction = this.page.args.introduction;
  }

  onBack(): boolean {
    const isChanged = this.introduction !== this.page.args.introduction;
    // An unchanged draft or a save under way lets the page go at once; otherwise the dialog is
    // asked.
    return !isChanged || this.save.pending || VelmoraDialog.askToLeave(this.page);
  }
}
