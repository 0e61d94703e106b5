import { binding } from "@/core/layer";
import { KitPage } from "./kit_view";

export const KitBinding = binding(KitPage);
