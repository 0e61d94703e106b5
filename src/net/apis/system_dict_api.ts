import { EnvConfig } from "@/globalconfig/environments/env_config";
import { AreaListModel, AreaModel } from "@/model/area_model";
import { BusinessModel } from "@/model/business_model";
import { DefaultModel } from "@/model/default_model";
import { JobModel } from "@/model/job_model";
import { NoticeViolationModel } from "@/model/notice_violation_model";
import { SortModel } from "@/model/sort_model";
import { part } from "../http_utils";
import { codeOptional, get, read, readList } from "../operation";

/** The levels below a district: towns, and their villages. */
export enum AreaType {
  STREET = "STREET",
  VILLAGE = "VILLAGE",
}

export const SystemDictApi = {
  getSchoolOrSpecialty: (isSchool: boolean, key: string) =>
    get(
      `/system/dictionary/${part(isSchool ? "school" : "specialty")}`,
      { key },
      readList(DefaultModel, { guard: "required" }),
    ),
  getNoticeViolation: () =>
    get("/system/violation/notice", undefined, readList(NoticeViolationModel, { guard: "required" })),

  /** The places of a level that lie in the given one, or in the default district. */
  getAreaList: (type: AreaType, id = EnvConfig.current.defaultDistrict.id) =>
    get("/system/area/list", { id, type }, readList(AreaModel, { from: "list" }), codeOptional),
  getAreaListBy: () =>
    get(
      "/system/area/listBy",
      { id: EnvConfig.current.defaultCity.id },
      read(AreaListModel, { from: "body" }),
      codeOptional,
    ),

  getDictIndustry: () => get("/system/dictionary/industry", undefined, readList(BusinessModel)),
  getDictPosts: () => get("/system/dictionary/posts", undefined, readList(JobModel)),
  getCertifications: () => get("/system/dictionary/certification", undefined, readList(DefaultModel)),
  /** The skills that go with a post category. */
  getSkill: (vocation: number) => get("/system/dictionary/vocation/skill", { vocation }, readList(SortModel)),
};
