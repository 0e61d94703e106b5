import { text } from "@/core/record";
import {
  ApproveCountModel,
  ApproveModel,
  ColleagueModel,
  ColleagueSimpleModel,
  CompanyLogModel,
  OpenWorkModel,
} from "@/model/colleague_model";
import { get, post, put, read, readList } from "../operation";

const rows = { from: "rows", guard: "or default" } as const;

const changePost = (place: { interiorPost?: number; relationId: number }) =>
  put("/company/colleague/changePost", place);

/** The people of the recruiter's company. */
export const ColleagueApi = {
  /** Those at work (status 0) or the disabled ones (1). */
  getColleagueList: ({ name, post, searchStatus }: { name?: string; post?: number; searchStatus?: number } = {}) =>
    get(
      "/company/colleague/colleagueListPc",
      { name, post, noLogin: null, searchStatus },
      readList(ColleagueModel, rows),
    ),
  getColleagueListSimple: () =>
    get("/company/colleague/listSimple", undefined, readList(ColleagueSimpleModel, { guard: "or default" })),
  logs: () => get("/company/colleague/handLog", undefined, readList(CompanyLogModel, rows)),

  /** Gives the token of an invitation by text message (1) or QR code (2). */
  checkInvite: (mode: number, phone: string, duty: number) =>
    post("/company/colleague/checkInvite", { mode, phone, post: duty }, read(text, { guard: "required" })),
  /** Sends the text message. */
  invite: (enc: string) => post("/company/colleague/invite", { enc }),

  /** Asked before `block` and `kit`. */
  openWork: (relationId: number) =>
    get("/company/colleague/openWork", { relationId }, read(OpenWorkModel, { guard: "required" })),
  block: (relationId: number) => put("/company/colleague/disable", { relationId }),
  unblock: (relationId: number) => put("/company/colleague/unban", { relationId }),
  switchDuty: (relationId: number, interiorPost: number) => changePost({ interiorPost, relationId }),
  /** Out of the company: a change of duty that names none. */
  kit: (relationId: number) => changePost({ relationId }),

  approveCount: () =>
    get("/company/colleague/approveCount", undefined, read(ApproveCountModel, { guard: "if present" })),
};

export const ColleagueApproveApi = {
  /** The requests that wait (1) or are decided (2). */
  getApproveList: (status: number) => get("/company/colleague/listApprove", { status }, readList(ApproveModel, rows)),
  /** 1 lets somebody join, 2 doesn't. */
  doApprove: (joinId: number, status: number) => get("/company/colleague/doApprove", { status, joinId }),
};

/** Handing over the administrator's role. */
export const ColleagueTransferAdminApi = {
  /** Whether a colleague can take it. */
  checkAdmin: (userId: number) => put("/company/set/checkAdmin", { userId }),
  doTransferAdmin: (smscode: string, userId: number) => put("/company/set/changeAdmin", { userId, smscode }),
};
