import { Loaded } from "@/core/loaded";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";

/** The cards that the company has in stock. */
export class CompanyStatisticPropLogic {
  readonly bundles = new Loaded(() => granted(PropApi.getAssignList()));
}
