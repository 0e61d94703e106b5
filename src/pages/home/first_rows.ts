/*
 * Prefetches in two steps, because the request for the rows is built from the first entry of the
 * answer before it. The role decides between job expectations with posts and own posts with
 * talents. When the first answer has no data or an empty list, nothing more is asked.
 */
import { RoleType } from "@/common/role_type";
import { prefetch } from "@/core/prefetch";
import { PostApi } from "@/net/apis/post_api";
import { ResumeApi } from "@/net/apis/resume_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { RecruitmentListWidgetLogic } from "@/pages/job_hunter/home/recruitment_list/recruitment_list_widget_logic";
import { TalentFeed } from "@/pages/job_management/talents/talent_feed";

/** Asks for what home shows first while it is not yet there. */
export async function askForFirstRows(role: RoleType) {
  if (role === RoleType.Jobhunter) {
    const [first] = (await prefetch(ResumeApi.getJobExpectation)).responseData ?? [];
    if (first) await prefetch(PostApi.getListByHome, new RecruitmentListWidgetLogic(first).request(1));
    return;
  }
  const [first] = (await prefetch(PostApi.getListByUserIdSort)).responseData ?? [];
  if (!first) return;
  // Not awaited here, so it runs alongside the request for the talents.
  const notices = prefetch(SystemDictApi.getNoticeViolation); // they stand above the talents
  await Promise.all([notices, prefetch(ResumeApi.getListByScore, new TalentFeed(first).request(1))]);
}
