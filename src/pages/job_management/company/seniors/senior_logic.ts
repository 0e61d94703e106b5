/*
 * Holds the form for one executive and sends it, as a new entry or as a corrected one. What the
 * page was opened with is never changed: edits are kept apart and laid over it, so the view reads
 * one merged value and leaving can tell whether anything was entered.
 */
import { makeAutoObservable } from "mobx";
import { choosePicture } from "@/actions/choose_picture";
import { CommonUtils } from "@/actions/common_utils";
import { UploadUtils } from "@/actions/upload_utils";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { CompanyApi, type Senior } from "@/net/apis/company_api";
import { once } from "@/net/idempotency";
import { ReviewStatus } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** What is said to whoever has left one out. */
const MISSING: Record<keyof Senior, string> = {
  avatar: "请上传高管头像",
  bossName: "请输入高管姓名",
  post: "请输入真实职务",
  introduction: "请输入介绍",
};

/** Adds an executive, or mends one that the page was opened with. */
export class JMEditCompanySeniorController implements Logic {
  page!: PageOf<"/job_management/editCompanySeniorPage">;
  /** What has been entered; the rest is as it was. */
  private entered: Partial<Senior> = {};
  /**
   * A repeated save after a lost answer must not add a second executive.
   */
  private readonly add = once(CompanyApi.postCompanyBoss);
  private readonly resubmit = once(CompanyApi.resubmitCompanyBoss);

  readonly onSave = new Task(
    async (ask) => {
      const { bossId, senior } = this;
      // The order of the keys in MISSING decides which gap is named first: without portrait and
      // name, the portrait is asked for.
      const missing = (Object.keys(MISSING) as (keyof Senior)[]).find((part) => senior[part] === "");
      if (missing) return VelmoraToast.show(MISSING[missing]);
      const avatar = CommonUtils.removeOssPath(senior.avatar);
      await ask(granted(bossId ? this.resubmit(bossId, senior) : this.add({ ...senior, avatar })));
      VelmoraToast.show(bossId ? "更新成功" : "添加成功");
      // A failed request doesn't get here, so the page stays open with its entries.
      this.page.close();
    },
    { busy: "" },
  );

  readonly uploadChangeImage = new Task(async (ask) => {
    const avatar = await ask(choosePicture(UploadUtils.uploadBoss));
    // Whoever backs out of choosing gets no address, and the portrait stays as it was.
    if (avatar) this.enter({ avatar });
  });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  private get before() {
    return this.page.args?.senior;
  }

  /**
   * 0 stands for a new executive and makes the save add instead of resubmit.
   */
  get bossId(): number {
    return this.before?.bossId ?? 0;
  }

  /** Why the reviewers have refused it. */
  get refusal(): string | null {
    return this.before?.status === ReviewStatus.refused ? this.before.reason : null;
  }

  get senior(): Senior {
    const { avatar, bossName, post, introduction } = this.before ?? {};
    const before = {
      avatar: avatar ?? "",
      bossName: bossName ?? "",
      post: post ?? "",
      introduction: introduction ?? "",
    };
    // Entries win, also empty ones: a stored name that was cleared reads as "" and is then
    // reported as missing.
    return { ...before, ...this.entered };
  }

  enter(part: Partial<Senior>) {
    this.entered = { ...this.entered, ...part };
  }

  onBack(): boolean {
    // With nothing entered `every` is true, so the page closes without a question.
    const isUntouched = Object.values(this.entered).every((text) => text === "");
    return isUntouched || this.onSave.pending || VelmoraDialog.askToLeave(this.page);
  }
}
