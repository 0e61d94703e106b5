/*
 * Keeps a post's description while it is edited: each change that is long enough goes out through
 * onWritten, save closes the window with the text, and leaving with a text that differs from the
 * given duty asks first.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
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
    this.description = this.page.args.duty;
  }

  private get isLongEnough(): boolean {
    // Spreading counts code points, so an emoji outside the basic plane is 1, not 2; ten blanks
    // count 0.
    return [...this.description.trim()].length >= SHORTEST;
  }

  setDescription(description: string) {
    this.description = description;
    if (this.isLongEnough) this.page.args.onWritten(description);
  }

  save() {
    if (this.isLongEnough) this.page.close(this.description);
    else VelmoraToast.show(`岗位描述至少输入${SHORTEST}个字`);
  }

  onBack(): boolean {
    return this.description === this.page.args.duty || VelmoraDialog.askToLeave(this.page);
  }
}
