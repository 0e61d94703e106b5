/*
 * Fetches the profile again when the page opens, and changes the avatar in two steps: one task
 * lets the recruiter choose, the other saves.
 */
import { chooseAvatar } from "@/actions/choose_avatar";
import { saveDetail } from "@/actions/save_detail";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { RecruiterApi } from "@/net/apis/recruiter_api";

export class RecruiterPersonalInfoLogic implements Logic {
  private readonly profile = find(ProfileController);

  /** It may have been changed on another phone, or by the company. */
  onInit() {
    void this.profile.getUserInfo();
  }

  readonly editAvatar = new Task(async () => {
    const avatar = await chooseAvatar(!!this.profile.userInfo?.avatar);
    // No choice means no request. Saving is a task of its own, so its busy option does not cover
    // the time spent choosing.
    if (avatar) await this.updateUserAvatar.run(avatar);
  });

  readonly updateUserAvatar = new Task(
    async (_, avatar: string) => {
      await saveDetail(
        () => RecruiterApi.updateAvatar(avatar),
        () => this.profile.updateAvatar(avatar),
      );
    },
    { busy: "" },
  );
}
