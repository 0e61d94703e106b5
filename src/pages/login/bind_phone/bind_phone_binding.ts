import { binding } from "@/core/layer";
import { BindPhoneLogic } from "./bind_phone_logic";
import { BindPhonePage } from "./bind_phone_view";

export const BindPhoneBinding = binding(BindPhonePage, BindPhoneLogic);
