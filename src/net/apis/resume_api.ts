import type { Json } from "@/core/record";
import { JobExpectationModel } from "@/model/job_expectation_model";
import { ListByScoreModel } from "@/model/recruit_talent/list_by_score_model";
import type { ListByScoreRequest } from "@/model/request_model/list_by_score_request";
import {
  type EducationExperienceModel,
  EmployerModel,
  type ProjectExperienceModel,
  ResumeNoteModel,
  type WorkExperienceModel,
} from "@/model/resume_note_model";
import { changed, get, post, read, readList } from "../operation";
import type { PersonalDetails } from "./user_api";

export const ResumeApi = {
  /** A recruiter who reads it names the post, or 0; a chat that only needs its facts names none. */
  getResumeNote: (jobUserId: number | null, resumeId: number | null, positionId?: number) =>
    post(
      "/resume/resumeNotes/getResumeNotes",
      { jobUserId, resumeId, ...(positionId !== undefined && { positionId }) },
      read(ResumeNoteModel),
    ),
  saveResumeNotes: (
    changes: PersonalDetails & Pick<Json<ResumeNoteModel>, "certificate" | "personalStrength" | "userId">,
  ) => post("/resume/resumeNotes/save", changes),

  getJobExpectation: () =>
    get(
      "/resume/jobExpectation/getJobExpectationList",
      undefined,
      readList(JobExpectationModel, { guard: "if present" }),
    ),
  addJobExpectation: (expectation: Json<JobExpectationModel>) => post("/resume/jobExpectation/add", expectation),
  updateJobExpectation: (expectation: Json<JobExpectationModel>) => post("/resume/jobExpectation/update", expectation),
  removeJobExp: (id: number) => get("/resume/jobExpectation/removeById", { id }),

  /** An entry without an id is added, any other is changed. */
  saveWorkExperience: (entry: WorkExperienceModel) => post("/resume/workExperience/save", entry.toJson()),
  /** From which companies of the app that would hide, and then others that may be meant. */
  getHiddenFrom: ({ corporationName, corporationId, shieldCorporationId, otherCorporationIds }: WorkExperienceModel) =>
    get(
      "/resume/workExperience/hiddenFrom",
      { corporationName, corporationId, shieldCorporationId, otherCorporationIds },
      readList(EmployerModel),
    ),
  removeWorkExperience: (id: number) => get("/resume/workExperience/removeById", { id }),
  saveProjectExperience: (entry: ProjectExperienceModel) => post("/resume/projectExperience/save", entry.toJson()),
  removeProjectExperience: (id: number) => get("/resume/projectExperience/removeById", { id }),
  saveEducateExperience: (entry: EducationExperienceModel) => post("/resume/educationExperience/save", entry.toJson()),
  removeEducateExperience: (id: number) => get("/resume/educationExperience/removeById", { id }),

  /** The talents for a recruiter's post, best first; each is listed for that post unless it says otherwise. */
  getListByScore: (request: ListByScoreRequest) =>
    post(
      "/resume/resumeNotes/getListByScore",
      request.toJson(),
      changed(read(ListByScoreModel, { guard: "required" }), (page) => {
        const list = page.list?.map((row) => row.with({ positionId: row.positionId ?? request.postId }));
        return list ? page.with({ list }) : page;
      }),
    ),
};
