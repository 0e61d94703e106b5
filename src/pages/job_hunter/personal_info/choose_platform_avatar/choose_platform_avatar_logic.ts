/*
 * Keeps the chosen platform picture and saves it; the page closes only if saveDetail reports
 * success.
 */
import { makeAutoObservable } from "mobx";
import { saveDetail } from "@/actions/save_detail";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { UserApi } from "@/net/apis/user_api";

export class ChoosePlatformAvatarLogic implements Logic {
  page!: Layer;
  /** The address of the chosen picture. */
  avatar = "";

  readonly updateUserAvatar = new Task(
    async () => {
      // Read once, so that the request and the profile get the same picture even if another is
      // chosen while the save runs.
      const { avatar } = this;
      const request = () => UserApi.updateJobDetails({ avatar });
      if (await saveDetail(request, () => find(ProfileController).updateAvatar(avatar))) this.page.close();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }
}
