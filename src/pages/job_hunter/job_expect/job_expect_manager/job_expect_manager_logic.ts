import { makeAutoObservable, when } from "mobx";
import { DictionaryEnum } from "@/common/dictionary_enum";
import { DictionaryController } from "@/controller/dictionary_controller";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import { ApiResponse, NotGranted } from "@/net/api_response";
import { UserApi } from "@/net/apis/user_api";
import { AppNavigator } from "@/routes/app_navigator";
import { saveDetail } from "@/utils/save_detail";
import { JobWantedDialog } from "@/widgets/sheets/job_wanted_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** What a job seeker looks for, and how much of it recruiters see. */
export class JobExpectManagerLogic implements Logic {
  page!: Layer;
  private readonly profile = find(ProfileController);
  /** As the profile keeps it, which others change too. */
  readonly resume = new Loaded(async () => {
    const { getHideResumeStatus, getJobExpectationList, getMyResumeNote } = this.profile;
    await Promise.all([getHideResumeStatus(), getJobExpectationList(), getMyResumeNote()]);
    if (!this.profile.resumeNoteModel) throw new NotGranted(new ApiResponse());
    return this.profile.resumeNoteModel;
  });
  /** A change waits for it: what was asked for earlier would bring the old value back. */
  private readonly whenLoaded = () => when(() => this.resume.state !== "loading");

  readonly showJobWantedDialog = new Task(async (ask) => {
    await VelmoraLoading.during(ask(this.whenLoaded()));
    if (this.resume.state === "failed") return;
    const code = await JobWantedDialog.show(this.jobStatus.code);
    if (code !== null && code !== this.jobStatus.code) await VelmoraLoading.during(this.updateJobWantedStatus(code));
  });

  readonly setHideResumeToBoss = new Task(
    async (ask) => {
      await ask(this.whenLoaded());
      const { isSuccess, msg } = await UserApi.setHideResumeToBoss();
      if (isSuccess) this.profile.hideResume = false;
      VelmoraToast.show(isSuccess ? "设置成功" : msg || "设置失败");
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable<this, "profile" | "whenLoaded">(
      this,
      { page: false, profile: false, whenLoaded: false },
      { autoBind: true },
    );
  }

  onInit() {
    void this.resume.load();
  }

  /** What the form has changed is known here once it closes, also when it got no answer: nobody tries it again. */
  async openForm(expectation?: JobExpectationModel) {
    await (expectation ? AppNavigator.toEditJobExp(expectation) : AppNavigator.toAddJobExp());
    if (this.page.isOpen) void this.resume.load();
  }

  /** The resume's; until it is there, those that the feed knows already. */
  get expectations(): readonly JobExpectationModel[] {
    const { resumeNoteModel, jobExpectationList } = this.profile;
    return resumeNoteModel ? (resumeNoteModel.jobExpectationList ?? []) : jobExpectationList;
  }

  get jobExpNum(): number {
    return this.expectations.length;
  }

  get jobStatus(): { code: number; name: string } {
    const status = this.profile.resumeNoteModel?.jobWantedStatus ?? 0;
    const known = find(DictionaryController).getDictModel(status, DictionaryEnum.currentJobStatus);
    return { code: known?.code ?? 0, name: known?.name ?? "离职-随时到岗" };
  }

  private updateJobWantedStatus(jobWantedStatus: number) {
    return saveDetail(
      () => UserApi.updateJobDetails({ jobWantedStatus }),
      () => {
        const resume = this.profile.resumeNoteModel;
        if (resume) this.profile.resumeNoteModel = resume.with({ jobWantedStatus });
      },
    );
  }
}

export const titleOf = ({ jobCityName, postName, jobType }: JobExpectationModel): string =>
  `[${jobCityName ?? ""}] ${postName ?? ""}${jobType === 1 ? "(兼职)" : ""}`;

/** Salary and industries. */
export function termsOf({ jobType, lowestMoney, maximumMoney, businessName }: JobExpectationModel): string {
  const salary = jobType !== 1 && maximumMoney ? `${lowestMoney ?? 0}-${maximumMoney}K` : "面议";
  return `${salary} ${businessName || "不限"}`;
}
