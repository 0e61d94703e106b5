/*
 * Keeps the marks that users set on posts, companies and people: collected, inappropriate or
 * shielded. Setting a mark and taking it back are the same call with another status. The lists of
 * collected things come in pages of 10, each row read into its model; companies need the reader
 * `collectedCompany` for that. The shield calls ask `userId()` for the user at the moment of the
 * call, while the other requests carry no id of the current user by themselves.
 */
import { text } from "@/core/record";
import { CompanyModel, CompanyTradeInfo } from "@/model/company_model";
import { CorporationModel } from "@/model/corporation_model";
import { FavoriteTalentListModel } from "@/model/favorite_talent/favorite_talent_list_model";
import { PostInfoModel } from "@/model/post_info_model";
import type { CollectType, InappropriateType } from "@/shared/codes";
import type { Body } from "../http_utils";
import { part } from "../http_utils";
import { get, post, read, readList } from "../operation";
import { userId } from "./user_api";

/** 1 sets the mark, 0 takes it back. */
type Status = number;

/** A collected company names its trade beside the usual record of it. */
const collectedCompany = {
  // The row has just one name for the trade, so it fills both levels: a `tradeName` of "Retail"
  // gives a `tradeInfo` with "Retail" as `cname` and as `pname`. It is set after `fromJson`, on
  // top of what that has read.
  read(row: unknown) {
    const trade = text.read((row as Body).tradeName);
    return CompanyModel.fromJson(row).with({ tradeInfo: new CompanyTradeInfo({ cname: trade, pname: trade }) });
  },
};

export const CorrelationApi = {
  saveCollected: (
    status: Status,
    type: CollectType,
    of: { corporationId?: number | null; jobUserId?: number | null; positionId?: number | null },
  ) => {
    // Ids that the caller leaves out become null, so that the request still has all three keys;
    // undefined ones would vanish from JSON.
    const { jobUserId = null, corporationId = null, positionId = null } = of;
    return post("/alternately/collect/doCollect", { type, status, jobUserId, corporationId, positionId });
  },
  savaInappropriate: (
    status: Status,
    type: InappropriateType,
    of: {
      jobUserId?: number | null;
      positionId?: number | null;
      reason?: string | null;
      recruiterUserId?: number | null;
    },
  ) => {
    const { recruiterUserId = null, jobUserId = null, positionId = null, reason = null } = of;
    // `corporationId` is fixed to null: this call can mark a person or a post, but has no way to
    // name a company.
    return post("/alternately/inappropriate/doInappropriate", {
      type,
      status,
      recruiterUserId,
      jobUserId,
      corporationId: null,
      positionId,
      reason,
    });
  },

  getCollectedPostList: (pageNum: number) =>
    get(
      "/alternately/collect/getCollectedPostByUserId",
      { pageNum, pageSize: 10 },
      readList(PostInfoModel, { from: "data.list", guard: "or default" }),
    ),
  getCollectedCorporationList: (pageNum: number) =>
    get(
      "/correlation/getCollectedCorporationList",
      { pageNum, pageSize: 10 },
      readList(collectedCompany, { from: "data.list", guard: "or default" }),
    ),
  /** Without a status all talents, 1 those in a chat, 2 those not yet contacted. */
  getCollectedResumeList: (pageNum: number, status: number | null) =>
    get(
      "/correlation/getCollectedResumeList",
      { status, pageNum, pageSize: 10 },
      read(FavoriteTalentListModel, { guard: "or default" }),
    ),

  /** The companies that do not see this job seeker. */
  getShieldCorporationList: (companyName?: string) =>
    get(
      `/system/shieldCorporation/${part(userId())}`,
      { userId: userId(), ...(companyName ? { companyName } : {}) },
      readList(CorporationModel, { guard: "or default" }),
    ),
  /** Company ids joined by ",". */
  updateShieldCorporation: (corporationIds: string, shieldStatus: Status) =>
    post("/system/shieldCorporation", { corporationIds, shieldStatus, userId: userId() }),
};
