/*
 * Builds the shared editor page around the WeChat logic.
 */
import { binding } from "@/core/layer";
import { fieldEditorPage } from "../field_editor_view";
import { EditWechatLogic } from "./edit_wechat_logic";

export const EditWechatBinding = binding(fieldEditorPage(EditWechatLogic), EditWechatLogic);
