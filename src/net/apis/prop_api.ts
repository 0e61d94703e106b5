import { int } from "@/core/record";
import { MyPropModel } from "@/model/my_prop_model";
import { PropCountModel, PropPayInfoModel } from "@/model/prop_pay_info_model";
import { get, post, raw, read, readList, toastFailure } from "../operation";

/** Whether a chat with a talent can be begun by a chat card. */
export enum ChatCard {
  ready,
  /** The company has cards, but none is in use. */
  toActivate,
  toBuy,
}

export const PropApi = {
  /** Not yet used (0), in use (1), or used up (2). */
  getMyProps: (status: number) =>
    get("/prop/myProps", { status }, readList(MyPropModel, { guard: "or default" }), toastFailure),
  getPropGoods: () =>
    get("/prop/payInfo", { propType: "REFRESH" }, readList(PropPayInfoModel, { guard: "or default" }), toastFailure),
  getWechatCount: () => get("/prop/wechat/count", undefined, read(PropCountModel, { guard: "or default" })),
  checkChatActive: (talentId: number) =>
    get(`/prop/checkChatActive/${talentId}`, undefined, read(int, { guard: "if present" }), toastFailure),
  /** Spends one chat of the card in use; once for each talent. */
  propUse: (talentId: number) => post("/prop/use", { contacts: talentId, type: "CHAT" }, raw, toastFailure),
};
