/*
 * Describes project experience as data for the shared edit page: its rows in the order shown, its
 * place in the resume and its server calls. The page draws from the rows, and the check before
 * saving walks through the same ones, so a row without a missing text, such as the performance, is
 * optional.
 */
import { ProjectExperienceModel } from "@/model/resume_note_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { EditShortTextPageType, EditViewPageType } from "@/routes/page_modes";
import { type ExperienceKind, textRow } from "./experience_kind";

export const projectExperience: ExperienceKind<ProjectExperienceModel> = {
  name: "项目经历",
  blank: new ProjectExperienceModel(),
  list: "projectExperienceList",
  save: ResumeApi.saveProjectExperience,
  remove: ResumeApi.removeProjectExperience,
  rows: [
    textRow({
      title: "项目名称",
      hint: "如：汀禾招聘小程序",
      key: "name",
      editor: EditShortTextPageType.PROJECT_NAME,
      missing: "请填写项目名称",
    }),
    textRow({
      title: "担任角色",
      hint: "如：高级软件工程师",
      key: "role",
      editor: EditShortTextPageType.PROJECT_ROLE,
      missing: "请填写担任的角色",
    }),
    {
      title: "项目时间",
      endHint: "选择结束时间",
      // The two ends map straight onto two fields. As isOpen is not set, no open end is asked for.
      period: ({ startTime, endTime }) => [startTime, endTime],
      take: (startTime, endTime) => ({ startTime, endTime }),
    },
    textRow({
      title: "项目描述",
      hint: "可以输入负责内容或成就",
      key: "details",
      editor: EditViewPageType.PROJECT_DESCRIPTION,
      missing: "请填写项目描述",
    }),
    textRow({
      title: "项目业绩",
      hint: "选填 请输入",
      key: "performance",
      editor: EditViewPageType.PROJECT_PERFORMANCE,
    }),
  ],
};
