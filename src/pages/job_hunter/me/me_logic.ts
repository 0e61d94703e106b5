/*
 * Prepares and refreshes the job seeker's "me" tab: it preloads the pages that can be opened from
 * there, and has `ProfileController` fetch the counters and whether the resume is hidden.
 */
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";

export class MeLogic implements Logic {
  onInit() {
    navigator.preload(
      "/jobhunter/personal_info",
      "/jobhunter/me/communication_history",
      "/jobhunter/me/collection_record",
      "/jobhunter/me/wait_interview",
      "/jobhunter/me/resume_manage",
      "/jobhunter/me/setting",
      "/jobhunter/prop/prop_mall",
      "/me/industry_map",
    );
  }

  readonly refreshMyPage = async () => {
    const profile = find(ProfileController);
    // Both requests run side by side, and the refresh ends when both are done or as soon as one
    // fails.
    await Promise.all([profile.getMyPageInfo(), profile.getHideResumeStatus()]);
  };
}
