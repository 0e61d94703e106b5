import {
  IndustryMapChainModel,
  IndustryMapCompanyModel,
  IndustryMapSalaryModel,
  IndustryMapTownModel,
} from "@/model/industry_map_model";
import { get, read, readList } from "../operation";
import { SERVICE_AREA } from "./post_api";

const orNone = { guard: "or default" } as const;

export const IndustryApi = {
  getIndustryDetailHotCompany: (industryId: number) =>
    get("/atlas/company/hot", { industryId }, readList(IndustryMapCompanyModel, orNone)),
  getIndustryDetailSalary: (industryId: number) =>
    get("/atlas/salary/top", { industryId }, readList(IndustryMapSalaryModel, orNone)),
  getIndustryDetailTrend: (industryId: number) =>
    get("/atlas/post/chain", { industryId }, readList(IndustryMapChainModel, orNone)),
  getIndustryDetailTown: (industryId: number) =>
    get("/atlas/street/hot", { industryId, cityId: SERVICE_AREA, limit: 5 }, read(IndustryMapTownModel, orNone)),
  getIndustryDetailStreetCompanys: (industryId: number, townId: number) =>
    get("/atlas/street/companys", { industryId, townId, limit: 5 }, readList(IndustryMapCompanyModel, orNone)),
};
