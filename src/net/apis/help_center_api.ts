import { HelpCenterModel } from "@/model/help_center_model";
import { get, read } from "../operation";

export const HelpCenterApi = {
  /** Without a type, the questions of the first one. */
  getHelpCenterModel: (typeId?: number) =>
    get("/system/customerServiceHelpType/info", typeId === undefined ? undefined : { typeId }, read(HelpCenterModel)),
};
