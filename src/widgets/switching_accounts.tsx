import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";

/** Goes over to the user's other identity, or to the other role for whoever has yet to sign in. */
export const SwitchingAccounts = observer(({ isShowLabel = false }: { isShowLabel?: boolean }) => {
  const profile = find(ProfileController);
  const role = profile.roleType === RoleType.Recruitment ? "招聘者" : "求职者";
  return (
    <button
      type="button"
      aria-label={`切换身份，当前为${role}`}
      className="flex h-44 items-center gap-4 pr-12 text-14 text-brand"
      onClick={() => profile.switchIdentity()}
    >
      <img src={asset("assets/images/switch_over.svg")} alt="" className="h-24 w-18" />
      {isShowLabel && role}
    </button>
  );
});
