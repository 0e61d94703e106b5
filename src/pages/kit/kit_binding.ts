import "@/assets/addresses";
import { binding } from "@/core/layer";
import "@/index.css";
import { KitPage } from "./kit_view";

export const KitBinding = binding(KitPage);
