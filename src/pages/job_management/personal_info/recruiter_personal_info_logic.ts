import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { RecruiterApi } from "@/net/apis/recruiter_api";
import { chooseAvatar } from "@/utils/choose_avatar";
import { saveDetail } from "@/utils/save_detail";

export class RecruiterPersonalInfoLogic {
  private readonly profile = find(ProfileController);

  readonly editAvatar = new Task(async () => {
    const avatar = await chooseAvatar(!!this.profile.userInfo?.avatar);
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
