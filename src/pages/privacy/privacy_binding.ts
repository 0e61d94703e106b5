import { binding } from "@/core/layer";
import { NotYetPage } from "@/pages/not_yet/not_yet_view";

export const PrivacyBinding = binding(NotYetPage);
