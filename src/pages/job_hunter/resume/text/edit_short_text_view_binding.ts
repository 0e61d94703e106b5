/*
 * Pairs the text editor's page and logic for short texts.
 */
import { binding } from "@/core/layer";
import { TextEditorLogic } from "./text_editor_logic";
import { TextEditorPage } from "./text_editor_view";

export const EditShortTextViewBinding = binding(TextEditorPage, TextEditorLogic);
