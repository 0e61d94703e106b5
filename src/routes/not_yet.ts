/** For the names whose pages are still to be built. */
export const notYet = () => import("@/pages/not_yet/not_yet_binding").then((m) => m.NotYetBinding);
