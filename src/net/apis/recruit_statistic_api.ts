import { TownTime } from "@/core/town_time";
import { CompanyCensusModel } from "@/model/company_census";
import {
  RecruiterStatisticJoinedModel,
  RecruitmentDataByTypeModel,
  RecruitmentStatisticModel,
  RecruitmentStatisticTodayModel,
} from "@/model/recruit_statistic_model";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { get, read, readList } from "../operation";

const colleagues = readList(RecruiterStatisticJoinedModel, { guard: "or default" });

/** How recruiting goes, and who has come to the company. */
export const RecruitStatisticApi = {
  /** Today beside yesterday. */
  getTodayRecruitStatistic: (positionId: number | null, userId: number | null) =>
    get(
      "/system/recruitmentStatistics/recruitmentData",
      { positionId, userId, type: 1, key: DateTimeUtils.getYYYYMMdd(TownTime.now()) },
      read(RecruitmentStatisticTodayModel),
    ),
  /** The figures from one day to another, "2024-05-13#2024-05-19", in one record or several. */
  getRecruitStatistic: (key: string, positionId: number | null, userId: number | null) =>
    get(
      "/system/recruitmentStatistics/recruitmentData",
      { type: 2, key, positionId, userId },
      readList(RecruitmentStatisticModel, { guard: "or default" }),
    ),
  /** A day (1), week (2), month (3), season (4) or year (5) beside the one before; without a user, of the whole company. */
  getRecruitStatisticByType: (key: string, positionId: number | null, type: number, userId: number | null) =>
    get(
      "/system/recruitmentStatistics/recruitmentDataByType",
      { type, key, positionId, userId },
      read(RecruitmentDataByTypeModel, { guard: "or default" }),
    ),

  getCompanyCensus: () => get("/company/census", undefined, read(CompanyCensusModel)),
  /** The colleagues who have joined in a month (1 to 12), the latest of its name. */
  getJoinList: (month: number) => get("/company/enterList", { month }, colleagues),
  /** The colleagues who have long not signed in. */
  getNoLoginList: () => get("/company/noLoginList", undefined, colleagues),
};
