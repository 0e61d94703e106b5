import { RoleType } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { ahead } from "@/core/ahead";
import { JobExpectationModel } from "@/model/job_expectation_model";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { PostApi } from "@/net/apis/post_api";
import { ResumeApi } from "@/net/apis/resume_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { RecruitmentListWidgetLogic } from "@/pages/job_hunter/home/recruitment_list/recruitment_list_widget_logic";
import { TalentFeed } from "@/pages/job_management/talents/talent_feed";

/** Asks for what home shows first while it is not yet there. */
export const askForFirstRows = (role: RoleType) =>
  role === RoleType.Jobhunter
    ? ask(
        async () => {
          const { postId, jobType } = (await ahead(ResumeApi.getJobExpectation)).responseData?.[0] ?? {};
          return [postId, jobType];
        },
        ([postId, jobType]) => {
          const feed = new RecruitmentListWidgetLogic(new JobExpectationModel({ postId, jobType }));
          return ahead(PostApi.getListByHome, feed.request(1));
        },
      )
    : ask(
        async () => [(await ahead(PostApi.getListByUserIdSort)).responseData?.[0]?.id],
        ([id]) => {
          const notices = ahead(SystemDictApi.getNoticeViolation); // they stand above the talents
          const feed = new TalentFeed(new ListByUserIdSort({ id }));
          return Promise.all([notices, ahead(ResumeApi.getListByScore, feed.request(1))]);
        },
      );

/** Most likely the first feed is still that of the last start: its rows then come together with the feeds. */
async function ask(
  getFirst: () => Promise<(number | null | undefined)[]>,
  getRows: (feed: number[]) => Promise<unknown>,
) {
  const coming = getFirst();
  const last = StorageManager.getFirstFeed();
  if (last) getRows(last).catch(() => {});
  const first = (await coming).filter((part) => typeof part === "number");
  if (first.length === 0) return;
  StorageManager.saveFirstFeed(first);
  await getRows(first);
}
