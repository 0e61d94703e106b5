import { binding } from "@/core/layer";
import { NotYetPage } from "./not_yet_view";

const NotYetBinding = binding(NotYetPage);

/** For the names whose pages are still to be built. */
export const notYet = async () => NotYetBinding;
