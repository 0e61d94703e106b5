/*
 * Ties the mall page to its logic, over a red that fades.
 */
import { binding } from "@/core/layer";
import { PropMallLogic } from "./prop_mall_logic";
import { PropMallPage } from "./prop_mall_view";

export const PropMallBinding = {
  ...binding(PropMallPage, PropMallLogic),
  ground: "linear-gradient(#FF3133, #F5F5F5 67%)",
};
