/*
 * Splits a file's name at its last dot when the page opens, lets the front part be edited and
 * joins the two again for saving. onInit must therefore run before onTapDone, or the extension
 * would be missing.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { ChatApi } from "@/net/apis/chat_api";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Renames a file and leaves its kind alone. */
export class ResumeRenameController implements Logic {
  page!: PageOf<"/jobhunter/me/resume_rename">;
  /** Without what stands behind the last dot. */
  fileName = "";
  private extension = "";

  readonly onTapDone = new Task(
    async (ask) => {
      // Blanks around the name are dropped first, so a name of spaces is refused without a
      // request.
      const name = this.fileName.trim();
      if (name === "") return VelmoraToast.show("请输入附件简历名称");
      const renamed = this.page.args.args.with({ fileName: name + this.extension });
      const { isSuccess } = await ask(ChatApi.modifyResumeName(renamed));
      VelmoraToast.show(isSuccess ? "修改成功" : "修改失败");
      if (isSuccess) this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const name = this.page.args.args.fileName ?? "";
    // "a.v2.pdf" becomes "a.v2" and ".pdf"; without a dot the whole name is editable and nothing
    // is added back.
    const dot = name.lastIndexOf(".");
    this.fileName = dot < 0 ? name : name.slice(0, dot);
    this.extension = dot < 0 ? "" : name.slice(dot);
  }

  setFileName(fileName: string) {
    this.fileName = fileName;
  }
}
