/*
 * Builds the shared editor page around the name logic.
 */
import { binding } from "@/core/layer";
import { fieldEditorPage } from "../field_editor_view";
import { EditNameLogic } from "./edit_name_logic";

export const EditNameBinding = binding(fieldEditorPage(EditNameLogic), EditNameLogic);
