import { anyText, text } from "@/core/record";
import type { UserInfo } from "@/model/user_info";
import { HttpError } from "@/platform/network/transport";
import { type Body, HttpUtils } from "../http_utils";
import { get, map, post, put, read } from "../operation";

/** By which the server knows how far a recruiter has come, and the review of it. */
interface FlowIds {
  flowId: number | null;
  approveId: number | null;
}
type Flow = Pick<FlowIds, "flowId">;

/** The steps by which a recruiter comes into a company. */
export const EnterpriseApi = {
  // A new company, step by step
  nameCompany: (details: Flow & { avatar: string; corporationName: string; outPost: string; mode: UserInfo["mode"] }) =>
    post("/company/createflow", { ...details, step: "1" }),
  describeCompany: (details: Flow & { corporationAbbreviation: string; trade: number | null; scale: number | null }) =>
    post("/company/createflow", { ...details, step: "3" }),
  payForCompany: ({ flowId }: Flow) => post("/company/createflow", { flowId, step: "4" }),
  proveCompany: (details: Flow & { businessLicense: string }) => post("/company/createflow", { ...details, step: "5" }),
  /** Where the transfer goes: the user record has it then. */
  retrieveAccount: (ids: FlowIds) => get("/company/createflow/retrieve", ids),
  renewLicense: (license: FlowIds & { businessLicense: string }) => put("/company/createflow/reupload", license),
  /** What was refused has been mended: the reviewers look at the company again. */
  resubmitCompany: (ids: FlowIds) => post("/company/createflow/resubmit", ids),

  /** Asks a company that is there already to let the recruiter in. */
  askToJoin: (details: Flow & { email: string; outName: string }) =>
    post("/company/enterflow", { ...details, step: "10" }),

  /** Opens a case for the face check, and gives its id. */
  openFaceCase: (person: { name: string; cardId: string; mode: number; flowId: number; metaInfo: string }) =>
    put("/user/face/initFace", person, read(text)),
  /** The face has been found to be the right one. */
  checkFace: (details: { certifyId: string | null; flowId: number }) => get("/user/face/checkFace", details),

  /** The approval has been read. */
  leaveReview: () => get("/user/page/rm"),
};

/** The reply of a call to any path: its data, always as a map. */
export class ResponseDta {
  data: Body = {};
  isSuccess = true;
  code = 0;
  msg = "";
}

export const enterpriseApiGet = (path: string, params: Body) => answerOf(HttpUtils.get(path, params));
export const enterpriseApiPost = (path: string, data: Body) => answerOf(HttpUtils.post(path, data));
export const enterpriseApiPut = (path: string, data: Body) => answerOf(HttpUtils.put(path, data));

async function answerOf(call: Promise<Body>): Promise<ResponseDta> {
  const answer = new ResponseDta();
  try {
    const { code, data, msg } = await call;
    if (Number.isInteger(code)) answer.code = code as number;
    if (code !== 200) return Object.assign(answer, { isSuccess: false, msg: anyText.read(msg) ?? "" });
    const isBare = typeof data === "string" || Array.isArray(data);
    return Object.assign(answer, { data: isBare ? { data } : (map({ data }).value ?? {}) });
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    return Object.assign(answer, { isSuccess: false, msg: error.message });
  }
}
