/*
 * Makes three bindings out of one code page. They differ only in the Confirmation given to
 * ownCode, and one logic class serves both page and binding.
 */
import { binding, type LogicClass } from "@/core/layer";
import { bindingWx, removeAccount, unBindingWx } from "./confirmations";
import { type OwnCode, ownCode } from "./own_code_logic";
import { ownCodePage } from "./own_code_view";

const page = (logic: LogicClass<OwnCode>) => binding(ownCodePage(logic), logic);

export const BindingWxBinding = page(ownCode(bindingWx));
export const UnBindingWxBinding = page(ownCode(unBindingWx));
export const RemoveAccountVerifyBinding = page(ownCode(removeAccount));
