/*
 * Runs the edit page shared by work, project and education experience: the page's name picks a
 * kind, and the kind supplies the rows, the blank entry and the server calls. Changes collect in
 * an entry of their own, laid over the one the page was opened with. Saving and deleting go
 * through one task, which puts the result into the resume that the app holds, asks for that resume
 * anew and closes the page.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { keepWritten } from "@/controller/keep_written";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Layer, Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { TownTime } from "@/core/town_time";
import { type ApiResponse, granted } from "@/net/api_response";
import { ResumeApi } from "@/net/apis/resume_api";
import { OnceAdded } from "@/net/idempotency";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { plainDate } from "@/widgets/wheels/date_choice";
import { dateSelectDialog } from "@/widgets/wheels/date_select_dialog";
import { educateExperience } from "./educate_experience";
import { type Entry, type ExperienceKind, type FieldRow, type PeriodRow, UP_NOW } from "./experience_kind";
import { projectExperience } from "./project_experience";
import { workExperience } from "./work_experience";

/**
 * Keyed by page name. The lookup in kind asserts a hit, so a page opened under a name not listed
 * here fails as soon as its kind is read.
 */
const kinds: Record<string, ExperienceKind<Entry>> = {
  "/EditWorkExceptionPage": workExperience,
  "/EditProjectExceptionPage": projectExperience,
  "/EditEducateExperiencePage": educateExperience,
};

const END_TOO_EARLY = "结束时间不能小于开始时间";

/** Adds, changes or removes one experience of the resume. */
export class ExperienceLogic implements Logic {
  page!: Layer<{ isNew: boolean; entry: Entry | null }>;
  private readonly profile = find(ProfileController);
  /** What has been changed so far; the resume's own record stays as it is. */
  private edited: Entry | null = null;
  private forgetWritten = () => {};

  /**
   * Asks the server for its list of this kind instead of using the one held in the app; a list
   * that is absent counts as empty.
   */
  private readonly adding = new OnceAdded<Entry>(async () => {
    const { userId = null, resumeId = null } = this.profile.userInfo ?? {};
    return (await granted(ResumeApi.getResumeNote(userId, resumeId)))[this.kind.list] ?? [];
  });

  /**
   * If the call throws, nothing after it runs: the written text is not forgotten and the page
   * stays open.
   */
  private readonly send = new Task(
    async (_, call: () => Promise<ApiResponse>, success: string, left: Entry[]) => {
      await granted(call());
      this.forgetWritten();
      this.show(left);
      // show replaces or drops what is listed but appends nothing, so a new entry appears only
      // with this load; for an old one the page need not wait.
      const renewed = find(ResumeController).getMyResumeNote();
      if (this.isNew) await renewed; // only the server knows its id
      VelmoraToast.show(success);
      this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    // autoBind lets the view take methods off the logic and pass them on as handlers. A reference
    // is enough for edited, because a change assigns a new entry.
    makeAutoObservable<this, "profile" | "adding" | "edited" | "forgetWritten">(
      this,
      { page: false, profile: false, adding: false, edited: observableRef, forgetWritten: false },
      { autoBind: true },
    );
  }

  onInit() {
    const { entry } = this.page.args;
    this.forgetWritten = keepWritten(this.page, {
      id: entry?.id,
      before: entry,
      written: () => this.edited,
      goOn: (edited) => edited && this.change(edited),
    });
  }

  get kind(): ExperienceKind<Entry> {
    return kinds[this.page.name]!;
  }

  get isNew(): boolean {
    return this.page.args.isNew;
  }

  /**
   * Falls back step by step, so there is an entry to read before the first change and also when
   * adding.
   */
  get entry(): Entry {
    return this.edited ?? this.page.args.entry ?? this.kind.blank;
  }

  change(changes: object) {
    this.edited = this.entry.with(changes);
  }

  /** The entry has a long text while it is being written; who leaves takes it back. */
  async edit(row: FieldRow<Entry>) {
    // Taken before the editor opens. Each show returns to it before applying changes, so drafts
    // replace one another, and a null result brings back the earlier state.
    const { edited } = this;
    const show = (changes: object | null) => {
      this.edited = edited;
      if (changes) this.change(changes);
    };
    show(await row.edit(this.entry, show));
  }

  /**
   * The end stays as it is, even if the new start is later; mistake stops that pair at saving.
   */
  async onTapStartTime({ period, take }: PeriodRow<Entry>) {
    const month = await chooseMonth(period(this.entry)[0]);
    if (!month) return;
    if (isAhead(month)) return VelmoraToast.show("开始时间不能大于当前时间");
    this.change(take(month, period(this.entry)[1]));
  }

  /**
   * The start comes first because the end is measured against it. With a start of 2023-05, an end
   * of 2023-05 passes and 2023-04 is refused.
   */
  async onTapEndTime({ period, take, isOpen }: PeriodRow<Entry>) {
    const [start, end] = period(this.entry);
    if (!start) return VelmoraToast.show("请选择开始时间");
    const month = await chooseMonth(end, isOpen);
    if (!month) return;
    if (month < start) return VelmoraToast.show(END_TOO_EARLY);
    if (isAhead(month)) return VelmoraToast.show("结束时间不能大于当前时间");
    this.change(take(start, month));
  }

  /** What is left of the entry stands on the resume, whatever comes of loading that anew: the next change begins there. */
  private show(left: Entry[]) {
    // With ids 1, 2, 3 and entry 2, a left of one entry takes the place of 2, and an empty one
    // leaves 1, 3.
    const { kind, entry } = this;
    const own = find(ResumeController);
    const list: readonly Entry[] = own.resumeNoteModel?.[kind.list] ?? [];
    own.updateExperiences({ [kind.list]: list.flatMap((one) => (one.id === entry.id ? left : one)) });
  }

  /** What keeps the entry from being saved. */
  get mistake(): string | null {
    // Rows are checked in page order and the first fault is reported. Null counts as missing, an
    // empty text does not.
    for (const row of this.kind.rows) {
      if ("edit" in row && row.missing && row.value(this.entry) === null) return row.missing;
      if (!("period" in row)) continue;
      const [start, end] = row.period(this.entry);
      if (!start) return "请选择开始时间";
      if (!end) return "请选择结束时间";
      if (end < start) return END_TOO_EARLY;
    }
    return null;
  }

  saveData() {
    // Read once, so the entry that was checked is also the one sent and shown.
    const { mistake, kind, entry } = this;
    if (mistake) return VelmoraToast.show(mistake);
    const add = () =>
      this.adding.run(
        () => kind.save(entry),
        (id) => kind.save(entry.with({ id })),
      );
    void this.send.run(this.isNew ? add : () => kind.save(entry), "保存成功", [entry]);
  }

  delete() {
    const { id } = this.entry;
    void this.send.run(() => this.kind.remove(id ?? 0), "删除成功", []);
  }

  onBack(): boolean {
    // While sending, the page may go without a question, though edited is still set.
    return !this.edited || this.send.pending || VelmoraDialog.askToLeave(this.page);
  }
}

/** "至今" is later than any month. */
const isAhead = (month: string) => month !== UP_NOW && month > TownTime.now().format("YYYY-MM");

async function chooseMonth(current: string | null, isUpNow = false) {
  const chosen = await dateSelectDialog("选择时间", 1, { current, isUpNow, isVisibleDay: false });
  return chosen && plainDate(chosen);
}
