import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { EditResumeOnlineType } from "@/routes/page_modes";
import { jobStatusChoice, loadResume } from "../own_resume";

/** The user's resume, with the ways to everything that changes it. */
export class RsumeOnlineLogic implements Logic {
  page!: PageOf<"/jobhunter/me/rsume_online">;
  /** As the profile keeps it: at once when it is known there. */
  readonly resume = new Loaded(loadResume);
  readonly showJobWantedDialog = jobStatusChoice(this.resume);

  /** On to the home page, by way of the first job expectation for who has none yet. */
  readonly jumpHome = new Task(
    async () => {
      await find(ProfileController).getUserInfo({ isToNextPage: true });
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    const known = find(ResumeController).resumeNoteModel;
    if (known) this.resume.set(known);
    void this.resume.load();
  }

  /** An editor that got no answer may have saved all the same. */
  onUncovered() {
    void this.resume.load();
  }

  /** The last step of a new job seeker's road into the app. */
  get isOnboarding(): boolean {
    return this.page.args.type === EditResumeOnlineType.LOGIN_EDIT;
  }

  jumpJobExpTips = () => void navigator.open("/jobhunter/job_expect/job_expect_tips");
}
