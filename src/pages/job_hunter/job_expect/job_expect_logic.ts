/*
 * Holds the state of the expectation form and saves or deletes what it describes, in three modes:
 * first expectation at sign-up, a further one, or a change to an existing one. Pickers and
 * switches go through change(), which puts a new record in place of the old; save then reduces
 * that record to the fields the server takes. The page has to be set before onInit runs, since
 * mode and edited record come from its arguments.
 */
import { makeAutoObservable } from "mobx";
import { EventBusController, JobListSelectEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import type { Json } from "@/core/record";
import { Task } from "@/core/task";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { JobExpectationModel } from "@/model/job_expectation_model";
import { granted } from "@/net/api_response";
import { ResumeApi } from "@/net/apis/resume_api";
import { OnceAdded } from "@/net/idempotency";
import { AppNavigator } from "@/routes/app_navigator";
import { JobExpEditType } from "@/routes/page_modes";
import { PostType } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { contactBottomSheetView } from "@/widgets/wheels/contact_bottom_sheet_view";

const { ADD, EDIT, LOGIN_ADD } = JobExpEditType;

/** What the server is sent of an expectation, and what stands there for a value that is missing. */
const SENT = {
  business: "",
  businessName: "",
  businessStatus: 0,
  expectedMoneyStatus: 0,
  jobCityId: 0,
  jobCityName: "",
  jobType: PostType.fullTime,
  postId: null,
  postName: null,
  lowestMoney: 0,
  maximumMoney: 0,
} satisfies Partial<Record<keyof JobExpectationModel, unknown>>;

/** The form for one kind of work that a job seeker looks for. */
export class JobExpectLogic implements Logic {
  page!: PageOf<"/jobhunter/job_expect">;
  private readonly profile = find(ProfileController);
  /** What the form holds; the record that was handed over stays as it is. */
  form = new JobExpectationModel({
    jobCityId: EnvConfig.current.defaultDistrict.id,
    jobCityName: EnvConfig.current.defaultDistrict.name,
  });
  /** As the form began. */
  private stored = this.form;
  /** The button that saves is lit. */
  isSave = false;
  /**
   * Reads what the server has, so that a repeated save can find an expectation whose add got no
   * answer.
   */
  private readonly adding = new OnceAdded(async () => (await granted(ResumeApi.getJobExpectation())) ?? []);

  readonly save = new Task(
    async () => {
      // Needed although the button is lit: the job list can also hand back a null code, which
      // lights it just the same.
      if (this.form.postId === null) return VelmoraToast.show("请选择期望职位");
      // A refusal or a lost answer ends the task here, so the page stays open and can be saved
      // again.
      await granted(this.editType === EDIT ? this.updateJobExp(this.form.id) : this.addJobExp());
      // At sign-up the profile reload decides which page comes next, so this page is not closed
      // here.
      if (this.editType === LOGIN_ADD) return void (await this.profile.getUserInfo({ isToNextPage: true }));
      find(ResumeController).updateResumeNoteAndJobExp();
      this.page.close();
    },
    { busy: "" },
  );

  readonly deleteJobExp = new Task(async () => {
    const { id } = this.form;
    // Without consent or without an id nothing is sent.
    if (!(await VelmoraDialog.showNormalAlert({ content: "是否删除本求职期望？" })) || id === null) return;
    await VelmoraLoading.during(granted(ResumeApi.removeJobExp(id)));
    VelmoraToast.show("删除成功");
    find(ResumeController).removeResumeNoteAndJobExp(id);
    this.page.close();
  });

  constructor() {
    // autoBind lets the page pass methods such as onTapChooseJob as bare handlers.
    makeAutoObservable<this, "profile" | "stored">(
      this,
      { page: false, profile: false, stored: false },
      { autoBind: true },
    );
  }

  onInit() {
    // The chosen job arrives as an event, not as a result of the opened page. Subscribing comes
    // before the early return below because adding needs it as much as editing.
    this.page.whileOpen(
      EventBusController.eventBus.on(JobListSelectEvent, ({ job }) => {
        this.change({ postId: job.code, postName: job.name });
        this.isSave = true;
      }),
    );
    const edited = this.page.args.exp_data;
    if (this.editType !== EDIT || !edited) return;
    // Form and stored share one object until the first change, which onBack relies on.
    this.form = edited;
    this.stored = edited;
    this.isSave = true;
  }

  onBack(): boolean {
    // Comparing identity is enough, since change() replaces the record. Nothing is asked at
    // sign-up or while a save is under way.
    const isKept = this.form === this.stored || this.editType === LOGIN_ADD || this.save.pending;
    return isKept || VelmoraDialog.askToLeave(this.page);
  }

  get editType(): JobExpEditType {
    return this.page.args.editType ?? ADD;
  }

  /** The last expectation stays. */
  get canDelete(): boolean {
    return this.editType === EDIT && (find(ResumeController).resumeNoteModel?.jobExpectationList?.length ?? 0) > 1;
  }

  /** The salary as it is shown; null when it is open. */
  get exploreMoney(): string | null {
    const { lowestMoney, maximumMoney } = this.form;
    // 8 and 12 give "8k ~ 12k"; a maximum of 0 or null gives null.
    return maximumMoney ? `${lowestMoney}k ~ ${maximumMoney}k` : null;
  }

  change(changes: Partial<JobExpectationModel>) {
    this.form = this.form.with(changes);
  }

  onTapChooseJob() {
    AppNavigator.toChoosePost(this.form.postId);
  }

  async onTapChooseBusiness() {
    const lastSelectBusiness = this.form.business;
    const chosen = await navigator.open("/jobhunter/business_list", { lastSelectBusiness });
    // Going back yields null and keeps the old choice, while an empty list passes and clears it.
    if (!chosen) return;
    this.change({
      business: chosen.map(({ code }) => code).join(","),
      businessName: chosen.map(({ name }) => name).join(","),
      businessStatus: chosen.length > 0 ? 1 : 0,
    });
  }

  async onTapChooseSalary() {
    const { lowestMoney, maximumMoney } = this.form;
    const chosen = await contactBottomSheetView(lowestMoney ?? 0, maximumMoney ?? 0);
    if (!chosen) return;
    const { lowest, highest } = chosen;
    // The status follows the lowest amount alone: 8 gives 1, 0 gives 0.
    this.change({ lowestMoney: lowest, maximumMoney: highest, expectedMoneyStatus: lowest === 0 ? 0 : 1 });
  }

  /**
   * Walks the keys of SENT, so the id and other fields stay out. Null and undefined are replaced,
   * 0 and "" are kept: a null lowestMoney goes out as 0.
   */
  private get sent(): Json<JobExpectationModel> {
    return Object.fromEntries(
      Object.entries(SENT).map(([key, missing]) => [key, this.form[key as keyof typeof SENT] ?? missing]),
    );
  }

  private updateJobExp(id: number | null) {
    return ResumeApi.updateJobExpectation({ id, ...this.sent });
  }

  /**
   * Hands over both ways: a first try adds, and a retry after a lost answer updates the record
   * that was stored, under its id.
   */
  private addJobExp() {
    return this.adding.run(
      () => ResumeApi.addJobExpectation(this.sent),
      (id) => this.updateJobExp(id),
    );
  }
}
