/*
 * Gets the figures of one industry for the industry map: companies, salaries, the trend and the
 * towns. Each entry is a single GET by `industryId` and shares the guard `orNone`. Only the
 * comparison of towns also depends on the configured environment, which it looks up at each call.
 */
import { EnvConfig } from "@/globalconfig/environments/env_config";
import {
  IndustryMapChainModel,
  IndustryMapCompanyModel,
  IndustryMapSalaryModel,
  IndustryMapTownModel,
} from "@/model/industry_map_model";
import { get, read, readList } from "../operation";

const orNone = { guard: "or default" } as const;

export const IndustryApi = {
  getIndustryDetailHotCompany: (industryId: number) =>
    get("/atlas/company/hot", { industryId }, readList(IndustryMapCompanyModel, orNone)),
  getIndustryDetailSalary: (industryId: number) =>
    get("/atlas/salary/top", { industryId }, readList(IndustryMapSalaryModel, orNone)),
  getIndustryDetailTrend: (industryId: number) =>
    get("/atlas/post/chain", { industryId }, readList(IndustryMapChainModel, orNone)),
  /** Compares the towns of the service area, wherever the user is. */
  getIndustryDetailTown: (industryId: number) =>
    get(
      "/atlas/street/hot",
      { industryId, cityId: EnvConfig.current.defaultDistrict.id, limit: 5 },
      read(IndustryMapTownModel, orNone),
    ),
  // Narrows the industry to one town, and asks for 5 companies at most.
  getIndustryDetailStreetCompanys: (industryId: number, townId: number) =>
    get("/atlas/street/companys", { industryId, townId, limit: 5 }, readList(IndustryMapCompanyModel, orNone)),
};
