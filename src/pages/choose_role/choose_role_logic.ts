import { makeAutoObservable } from "mobx";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";

export class ChooseRoleLogic {
  role = RoleType.Jobhunter;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  select(role: RoleType) {
    this.role = role;
  }

  chooseRole() {
    find(ProfileController).roleType = this.role;
    void navigator.reset("/login");
  }
}
