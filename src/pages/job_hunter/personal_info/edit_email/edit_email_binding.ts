/*
 * Builds the shared editor page around the email logic.
 */
import { binding } from "@/core/layer";
import { fieldEditorPage } from "../field_editor_view";
import { EditEmailLogic } from "./edit_email_logic";

export const EditEmailBinding = binding(fieldEditorPage(EditEmailLogic), EditEmailLogic);
