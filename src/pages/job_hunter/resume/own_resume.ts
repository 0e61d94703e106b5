import { when } from "mobx";
import { saveDetail } from "@/actions/save_detail";
import { DictionaryController, DictionaryEnum } from "@/common/dictionary_controller";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import type { ResumeNoteModel } from "@/model/resume_note_model";
import { ApiResponse, NotGranted } from "@/net/api_response";
import { UserApi } from "@/net/apis/user_api";
import { JobWantedDialog } from "@/widgets/sheets/job_wanted_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/** The score of a resume that lacks nothing. */
export const PERFECT = 100;

/** Asks anew for the resume that the app keeps, which others change too; fails only when there is none at all. */
export async function loadResume(): Promise<ResumeNoteModel> {
  const own = find(ResumeController);
  await own.getMyResumeNote();
  if (!own.resumeNoteModel) throw new NotGranted(new ApiResponse());
  return own.resumeNoteModel;
}

/** The job-search status, as the resume has it; until that is there, as the "me" tab was last told. */
export function jobStatus(): { code: number; name: string } {
  const { resumeNoteModel } = find(ResumeController);
  const { myPageInfo } = find(ProfileController);
  const status = resumeNoteModel?.jobWantedStatus ?? myPageInfo?.jobWantedStatus ?? 0;
  const known = find(DictionaryController).getDictModel(status, DictionaryEnum.currentJobStatus);
  return { code: known?.code ?? 0, name: known?.name ?? "离职-随时到岗" };
}

/** Lets the user choose another status, on a page that loads the resume: it is not known before. */
export const jobStatusChoice = (resume: Loaded<ResumeNoteModel>) =>
  new Task(async (ask) => {
    const own = find(ResumeController);
    await VelmoraLoading.during(ask(when(() => !!own.resumeNoteModel || resume.state === "failed")));
    if (!own.resumeNoteModel) return;
    const code = await JobWantedDialog.show(jobStatus().code);
    // Who has never chosen one may mean the one that is shown.
    if (code !== null && code !== own.resumeNoteModel.jobWantedStatus) await updateJobWantedStatus(code);
  });

export const updateJobWantedStatus = (jobWantedStatus: number) =>
  VelmoraLoading.during(
    saveDetail(
      () => UserApi.updateJobDetails({ jobWantedStatus }),
      () => find(ResumeController).updateJobWantedStatus(jobWantedStatus),
    ),
  );
