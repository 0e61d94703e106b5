/*
 * Describes work experience for the shared edit page, together with the choosers that its rows
 * open. A chooser resolves to the fields to change, or to null to leave the entry alone, and the
 * logic applies the result. Post and business are each stored as a code beside a name, and the
 * code decides whether the row counts as filled.
 */
import { EventBusController, JobListSelectEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { WorkExperienceModel } from "@/model/resume_note_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { AppNavigator } from "@/routes/app_navigator";
import { EditShortTextPageType, EditViewPageType } from "@/routes/page_modes";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { type ExperienceKind, textRow, UP_NOW } from "./experience_kind";
import { HiddenFrom } from "./hidden_from";

type Changes = Partial<WorkExperienceModel> | null;

/** The last choice counts, also when it was to take the category back. */
async function choosePost({ postId }: WorkExperienceModel) {
  let changes: Changes = null;
  // The choice comes as an event and not as the page's result, so listening must begin before the
  // page opens and end after it closes. Without an event the answer stays null.
  const endListening = EventBusController.eventBus.on(JobListSelectEvent, ({ job }) => {
    changes = { postId: job.code, postName: job.name };
  });
  await navigator.open("/jobhunter/job_list", { lastSelPostId: postId });
  endListening();
  return changes;
}

async function chooseBusiness({ businessId }: WorkExperienceModel): Promise<Changes> {
  // One business is kept even if several come back; no result and an empty list both mean no
  // change.
  const [chosen] = (await AppNavigator.toChooseBusiness(businessId)) ?? [];
  return chosen ? { businessId: chosen.code, businessName: chosen.name } : null;
}

async function chooseSkills({ postId, tag }: WorkExperienceModel): Promise<Changes> {
  // The skills offered depend on the post, so without one their page is not opened.
  if (postId === null) {
    VelmoraToast.show("请先选择职位");
    return null;
  }
  const skills = await AppNavigator.toSkillListPage(postId, tag);
  // Choosing no skills gives an empty text, which clears the tags, whereas a null result changes
  // nothing.
  return skills && { tag: skills.map(({ name }) => name).join(",") };
}

export const workExperience: ExperienceKind<WorkExperienceModel> = {
  name: "工作经历",
  blank: new WorkExperienceModel({ internship: 0, shieldCorporation: 0 }),
  list: "workExperienceList",
  // The user's id is taken from the profile at the moment of saving, and internship is sent as 0
  // whatever the entry holds.
  save: (entry) =>
    ResumeApi.saveWorkExperience(
      entry.with({ internship: 0, userId: find(ProfileController).userInfo?.userId ?? null }),
    ),
  remove: ResumeApi.removeWorkExperience,
  rows: [
    textRow({
      title: "公司名称",
      hint: "如：汀禾科技有限公司",
      key: "corporationName",
      editor: EditShortTextPageType.COMPANY_NAME,
      // Another company voids what was settled about hiding, so both id fields are cleared. A
      // company without a code gets 0, and null stays null.
      take: (company) => ({
        corporationId: company && (company.code ?? 0),
        shieldCorporationId: null,
        otherCorporationIds: null,
      }),
      missing: "请填写公司名称",
    }),
    {
      title: "职位名称",
      hint: "如：高级软件工程师",
      // A code without a name gives an empty text, so the row still counts as filled.
      value: ({ postId, postName }) => (postId === null ? null : (postName ?? "")),
      edit: choosePost,
      missing: "请选择职位",
    },
    {
      title: "所在行业",
      hint: "如：互联网/电子商务",
      // Follows the same rule as the post: null comes from a missing code, not from a missing
      // name.
      value: ({ businessId, businessName }) => (businessId === null ? null : (businessName ?? "")),
      edit: chooseBusiness,
      missing: "请选择公司行业",
    },
    {
      title: "在职时间",
      endHint: "选择离职时间",
      isOpen: true,
      // The flag outranks the stored month: with endThisDay at 1 the end reads as up to now,
      // whatever thenEndTime holds.
      period: ({ thenStartTime, thenEndTime, endThisDay }) => [thenStartTime, endThisDay === 1 ? UP_NOW : thenEndTime],
      // Writes flag and month together so that neither goes stale: an open end stores "" and 1,
      // while 2023-06 stores that month and 0.
      take: (thenStartTime, end) =>
        end === UP_NOW
          ? { thenStartTime, thenEndTime: "", endThisDay: 1 }
          : { thenStartTime, thenEndTime: end, endThisDay: 0 },
    },
    textRow({
      title: "工作内容",
      hint: "可以输入负责内容或成就",
      key: "wokeDetails",
      editor: EditViewPageType.WORK_CONTENT,
      missing: "请填写工作内容",
    }),
    { title: "拥有技能", hint: "请选择标签", value: ({ tag }) => tag || null, edit: chooseSkills, isList: true },
    textRow({
      title: "工作业绩",
      hint: "请填写工作业绩",
      key: "wokePerformance",
      editor: EditViewPageType.MY_PERFORMANCE,
    }),
    textRow({
      title: "所属部门",
      hint: "请填写所属部门",
      key: "department",
      editor: EditShortTextPageType.COMPANY_DEPARTMENT,
      missing: "请填写所属部门",
    }),
    {
      title: "对这家公司隐藏我的信息",
      // This flag is separate from the chosen company's id, so switching off and on again keeps
      // the choice.
      isOn: ({ shieldCorporation }) => shieldCorporation === 1,
      turn: (isOn) => ({ shieldCorporation: isOn ? 1 : 0 }),
      More: HiddenFrom,
    },
  ],
};
