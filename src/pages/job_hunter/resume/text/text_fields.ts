import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import { DefaultModel } from "@/model/default_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { ResumeApi } from "@/net/apis/resume_api";
import { SystemDictApi } from "@/net/apis/system_dict_api";
import { EditShortTextPageType, EditViewPageType } from "@/routes/page_modes";

/** A text of the resume, as its editor asks for it. */
export interface TextField {
  title: string;
  hint: string;
  maxLength: number;
  /** Has room for several lines. */
  isLong?: boolean;
  /** Of a long text; without it the text may be empty. */
  minLength?: number;
  /** What may be meant by the beginning of a name. */
  suggest?: (name: string) => Promise<DefaultModel[]>;
  /** Is taken from the suggestions, never as it was typed. */
  isChosen?: boolean;
  /** Saves the text here and now; any other goes back to the opener. */
  save?: (text: string) => Promise<void>;
}

const found = async (call: Promise<ApiResponse<DefaultModel[]>>) => (await granted(call)) ?? [];

const companies = async (name: string) => {
  const list = (await granted(CompanyApi.getSearchCompany(name))) ?? [];
  return list.map(
    ({ corporationId, corporationName }) => new DefaultModel({ code: corporationId, name: corporationName }),
  );
};

async function saveMyAdvantage(personalStrength: string) {
  await granted(ResumeApi.saveResumeNotes({ personalStrength }));
  find(ResumeController).updateMyAdvantage(personalStrength);
}

const long = (title: string, hint: string, maxLength: number, more: Partial<TextField> = {}): TextField => ({
  title,
  hint,
  maxLength,
  isLong: true,
  ...more,
});

const short = (title: string, maxLength: number, more: Partial<TextField> = {}): TextField => ({
  title,
  hint: `请输入${title}`,
  maxLength,
  ...more,
});

export const textFields: Record<EditViewPageType | EditShortTextPageType, TextField> = {
  [EditViewPageType.MY_PERFORMANCE]: long("我的业绩", "请简述你在本家公司所获得的成绩", 1600),
  [EditViewPageType.WORK_CONTENT]: long(
    "工作内容",
    "请简述工作背景，曾经负责的工作内容，克服的困难，取得的成功",
    1600,
    { minLength: 10 },
  ),
  [EditViewPageType.MY_ADVANTAGE]: long("我的优势", "等待输入内容…", 300, { minLength: 10, save: saveMyAdvantage }),
  [EditViewPageType.PROJECT_DESCRIPTION]: long("项目描述", "请描述该项目，向BOSS展示您的项目经验", 1600, {
    minLength: 10,
  }),
  [EditViewPageType.PROJECT_PERFORMANCE]: long("项目业绩", "请描述该项目业绩，有助于您更多地吸引Boss关注", 1600),
  [EditViewPageType.SCHOOL_EXP]: long("在校经历", "等待输入内容", 300),

  [EditShortTextPageType.COMPANY_NAME]: short("公司名称", 25, { suggest: companies }),
  [EditShortTextPageType.COMPANY_DEPARTMENT]: short("所属部门", 10),
  [EditShortTextPageType.PROJECT_NAME]: short("项目名称", 10),
  [EditShortTextPageType.PROJECT_ROLE]: short("项目角色", 12),
  [EditShortTextPageType.SCHOOL_NAME]: short("学校名称", 24, {
    suggest: (name) => found(SystemDictApi.getSchoolOrSpecialty(true, name)),
    isChosen: true,
  }),
  [EditShortTextPageType.SPECIAL]: short("专业名称", 25, {
    suggest: (name) => found(SystemDictApi.getSchoolOrSpecialty(false, name)),
    isChosen: true,
  }),
};
