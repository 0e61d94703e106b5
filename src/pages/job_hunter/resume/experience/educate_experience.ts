/*
 * Describes the education entries of a resume as data: the rows, how each reads and changes an
 * entry, and the calls that save and remove one. Rows never write to the entry; they hand back the
 * changed fields. The degree row joins two fields, background and fullTimeType, in one text and
 * one picker.
 */
import { DictionaryEnum, nameOf } from "@/common/dictionary_controller";
import { EducationExperienceModel } from "@/model/resume_note_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { EditShortTextPageType, EditViewPageType } from "@/routes/page_modes";
import { showEduBackgroundPicker } from "@/widgets/wheels/education_background_picker";
import { type ExperienceKind, textRow } from "./experience_kind";

/** Degrees above this code are studied for full-time or beside work. */
const SCHOOL = 3;

/**
 * Background 5 with fullTimeType 1 gives the degree's name and "·非全日制"; with another value, null
 * included, it gives "·全日制". Background 3 gives the name alone.
 */
function degreeOf({ background, fullTimeType }: EducationExperienceModel) {
  if (background === null) return null;
  const name = nameOf(background, DictionaryEnum.education);
  return name && background > SCHOOL ? `${name}·${fullTimeType === 1 ? "非全日制" : "全日制"}` : name;
}

/**
 * A picker left without a choice passes its empty result on, so nothing changes. Otherwise both
 * fields are replaced together.
 */
async function chooseDegree({ background, fullTimeType }: EducationExperienceModel) {
  const chosen = await showEduBackgroundPicker(fullTimeType, background);
  return chosen && { background: chosen[0].code, fullTimeType: chosen[1].code };
}

export const educateExperience: ExperienceKind<EducationExperienceModel> = {
  name: "教育经历",
  blank: new EducationExperienceModel(),
  list: "educationExperienceList",
  save: ResumeApi.saveEducateExperience,
  remove: ResumeApi.removeEducateExperience,
  rows: [
    textRow({
      title: "学校名称",
      hint: "请输入",
      key: "schoolName",
      editor: EditShortTextPageType.SCHOOL_NAME,
      // A suggested school with code 1024 gives "1024"; a typed one gives null, which clears the
      // id of the school before.
      take: (school) => ({ schoolId: school && String(school.code) }),
      missing: "请填写学校名称",
    }),
    { title: "学历", hint: "如：本科·全日制", value: degreeOf, edit: chooseDegree, missing: "请选择学历" },
    {
      title: "时间段",
      endHint: "选择结束时间",
      period: ({ schoolStartTime, schoolEndTime }) => [schoolStartTime, schoolEndTime],
      take: (schoolStartTime, schoolEndTime) => ({ schoolStartTime, schoolEndTime }),
    },
    textRow({
      title: "专业",
      hint: "请输入",
      key: "specialty",
      editor: EditShortTextPageType.SPECIAL,
      missing: "请填写专业",
    }),
    textRow({
      title: "在校经历",
      hint: "选填 请输入",
      key: "schoolExperience",
      editor: EditViewPageType.SCHOOL_EXP,
    }),
  ],
};
