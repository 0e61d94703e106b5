/*
 * Narrows a complaint down in two steps: a reason from the dictionary category that fits the
 * reported side, then a detail from the category that the reason's own code names. Both go on to
 * the evidence page with the ids from this page's arguments.
 */
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { DefaultModel } from "@/model/default_model";
import { granted } from "@/net/api_response";
import { DictionaryApi } from "@/net/apis/dictionary_api";
import { wholeList } from "@/net/list_reply";
import { AppNavigator } from "@/routes/app_navigator";
import { ReportType } from "@/routes/page_modes";
import { Category } from "@/shared/codes";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraLoading } from "@/widgets/velmora_loading";

/**
 * As a Record over ReportType, this fails to compile when a new kind has no category.
 */
const REASONS: Record<ReportType, number> = {
  [ReportType.recruiter]: Category.aboutRecruiters,
  [ReportType.jobSeeker]: Category.aboutJobSeekers,
};

/** What somebody can complain about; each reason has its details in a category of its own. */
export class ChatReportLogic implements Logic {
  page!: PageOf<"/jobhunter/conversation/chat_report">;
  /**
   * The loader reads page.args when it is called, since page has no value yet while the fields are
   * set up.
   */
  readonly reasons = new PagedList<DefaultModel>(
    () => wholeList(DictionaryApi.getDictList(REASONS[this.page.args.type])),
    ({ code }) => code,
  );

  /**
   * A tap on another reason while this is pending is dropped, so the details fit the reason tapped
   * first.
   */
  readonly showReportDetail = new Task(async (ask, reason: DefaultModel) => {
    const details = await ask(VelmoraLoading.during(granted(DictionaryApi.getDictList(reason.code ?? 0))));
    // A sheet closed without a choice leaves the user on the list.
    const detail = await ask(VelmoraBottomSheet.showReportPicker(details));
    if (detail) this.toChatReportEvidencePage(reason, detail);
  });

  /**
   * Reason 1303 (骚扰) with detail 1 (频繁发送无关信息) gives typeId 1303, reasonIds "1" and the label
   * 骚扰/频繁发送无关信息.
   */
  private toChatReportEvidencePage(reason: DefaultModel, detail: DefaultModel) {
    const { targetUserId, targetUsername, resumeId, positionId } = this.page.args;
    void AppNavigator.toChatReportEvidencePage({
      respondent: targetUserId,
      respondentHx: targetUsername,
      typeId: reason.code ?? 0,
      reasonIds: String(detail.code ?? ""),
      resumeId,
      positionId,
      label: `${reason.name ?? ""}/${detail.name ?? ""}`,
    });
  }
}
