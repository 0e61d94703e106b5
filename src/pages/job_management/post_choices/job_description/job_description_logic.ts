import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import type { PageOf } from "@/core/navigator";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";

const SHORTEST = 10;

/** Says what a post's work is about. */
export class JobDescriptionLogic implements Logic {
  page!: PageOf<"/job_management/job_description">;
  readonly maxLength = 500;
  description = "";

  constructor() {
    makeAutoObservable(this, { page: false, maxLength: false }, { autoBind: true });
  }

  onInit() {
    this.description = this.page.arguments ?? "";
  }

  setDescription(description: string) {
    this.description = description;
  }

  save() {
    const length = [...this.description.trim()].length;
    if (length < SHORTEST) VelmoraToast.show(`岗位描述至少输入${SHORTEST}个字`);
    else this.page.close(this.description);
  }

  onBack(): boolean {
    return this.description === (this.page.arguments ?? "") || VelmoraDialog.askToLeave(this.page);
  }
}
