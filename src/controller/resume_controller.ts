/*
 * Holds a resume and a list of job expectations, which are loaded separately although the resume
 * carries a copy of the list. Both loaders go through ownAnswer, whose null leaves the value at
 * hand in place. Values are replaced by assignment, since MobX watches just the reference here and
 * ownAnswer compares references to notice a change made during a request. Removing an expectation
 * updates both copies, and renewResume compares them after a reload.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { StorageManager } from "@/common/storage";
import { Latest, untilNewest } from "@/core/latest";
import { answerOf } from "@/core/prefetch";
import type { JobExpectationModel } from "@/model/job_expectation_model";
import type { ExperienceList, ResumeNoteModel } from "@/model/resume_note_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { ownAnswer } from "./own_answer";

/** The signed-in job seeker's resume; and their job expectations, a part of it that is needed, and loaded, earlier. */
export class ResumeController {
  resumeNoteModel: ResumeNoteModel | null = null;
  jobExpectationList: JobExpectationModel[] = [];
  private readonly resumes = new Latest();
  private readonly expectations = new Latest();

  constructor() {
    makeAutoObservable(this, { resumeNoteModel: observableRef, jobExpectationList: observableRef }, { autoBind: true });
  }

  /** After signing out. */
  forget() {
    this.resumeNoteModel = null;
    this.jobExpectationList = [];
  }

  readonly getJobExpectationList = untilNewest(async () => {
    const list = await ownAnswer(
      () => this.expectations.of(() => answerOf(ResumeApi.getJobExpectation)),
      () => this.jobExpectationList,
    );
    // An empty list is truthy, so it is stored and clears the old one; null changes nothing.
    if (list) this.jobExpectationList = list;
  });

  readonly getMyResumeNote = untilNewest(async () => {
    // With no stored user both ids are null, and the request is made all the same.
    const { userId = null, resumeId = null } = StorageManager.getUserInfoStorage() ?? {};
    const resume = await ownAnswer(
      () => this.resumes.of(() => ResumeApi.getResumeNote(userId, resumeId)),
      () => this.resumeNoteModel,
    );
    if (resume) this.resumeNoteModel = resume;
  });

  /** Reloads the expectations only if they have changed, since that reloads the feeds. */
  async renewResume() {
    await this.getMyResumeNote();
    const inResume = this.resumeNoteModel?.jobExpectationList;
    // Compared as text because each load brings new objects. Two empty lists both give "[]", so
    // nothing is reloaded.
    if (inResume && JSON.stringify(inResume) !== JSON.stringify(this.jobExpectationList))
      await this.getJobExpectationList();
  }

  updateResumeNoteAndJobExp() {
    void this.getJobExpectationList();
    void this.getMyResumeNote();
  }

  removeResumeNoteAndJobExp(id: number) {
    const without = (list: JobExpectationModel[]) => list.filter((expectation) => expectation.id !== id);
    // Removing id 7 from 5, 7 leaves 5. The filter makes a new array even when no id matches, so a
    // list request under way asks again instead of bringing the removed entry back.
    this.jobExpectationList = without(this.jobExpectationList);
    const list = this.resumeNoteModel?.jobExpectationList;
    if (list) this.change({ jobExpectationList: without(list) });
  }

  /** For changes that the server has saved. */
  change(changes: Partial<ResumeNoteModel>) {
    // Before a resume is loaded the changes are dropped here.
    if (this.resumeNoteModel) this.resumeNoteModel = this.resumeNoteModel.with(changes);
  }

  updateJobWantedStatus = (jobWantedStatus: number) => this.change({ jobWantedStatus });
  updateMyAdvantage = (personalStrength: string) => this.change({ personalStrength });
  updateExperiences = (lists: Partial<Pick<ResumeNoteModel, ExperienceList>>) => this.change(lists);
  updateResumeCertification = (certificate: string) => this.change({ certificate });
}
