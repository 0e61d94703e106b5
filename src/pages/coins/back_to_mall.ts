import { ofRole } from "@/controller/of_role";
import { navigator } from "@/core/navigator";

/** Back to the mall, where the user came from there; otherwise nothing happens. */
export const backToMall = () =>
  navigator.backTo(ofRole({ jobSeeker: "/jobhunter/prop/prop_mall", recruiter: "/job_management/me/propMall" }));
