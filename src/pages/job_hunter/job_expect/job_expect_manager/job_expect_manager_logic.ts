import { makeAutoObservable, when } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import { UserApi } from "@/net/apis/user_api";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { jobStatusChoice, loadResume } from "../../resume/own_resume";

/** What a job seeker looks for, and how much of it recruiters see. */
export class JobExpectManagerLogic implements Logic {
  page!: Layer;
  private readonly profile = find(ProfileController);
  /** As the profile keeps it, which others change too. */
  readonly resume = new Loaded(async () => {
    const { getJobExpectationList } = find(ResumeController);
    const [resume] = await Promise.all([loadResume(), this.profile.getHideResumeStatus(), getJobExpectationList()]);
    return resume;
  });
  readonly showJobWantedDialog = jobStatusChoice(this.resume);

  readonly setHideResumeToBoss = new Task(
    async (ask) => {
      await ask(when(() => this.resume.state !== "loading")); // what was asked for earlier would bring the old value back
      const { isSuccess, msg } = await UserApi.setHideResumeToBoss();
      if (isSuccess) this.profile.hideResume = false;
      VelmoraToast.show(isSuccess ? "设置成功" : msg || "设置失败");
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable<this, "profile">(this, { page: false, profile: false }, { autoBind: true });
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
    const { resumeNoteModel, jobExpectationList } = find(ResumeController);
    return resumeNoteModel ? (resumeNoteModel.jobExpectationList ?? []) : jobExpectationList;
  }

  get jobExpNum(): number {
    return this.expectations.length;
  }
}
