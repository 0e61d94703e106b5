/*
 * Lets the user pick one of the platform's pictures and save it. A choice goes straight into the
 * logic's avatar, which in turn marks the picture and enables the button.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Page } from "@/widgets/page";
import { PlatformAvatars } from "@/widgets/photos/platform_avatars";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ChoosePlatformAvatarLogic } from "./choose_platform_avatar_logic";

export const ChoosePlatformAvatarPage = observer(() => {
  // Kept whole, since setter() writes to the logic object itself. While avatar is empty, the
  // button is disabled and has no handler either.
  const logic = useLogic(ChoosePlatformAvatarLogic);
  return (
    <Page title="平台头像" isGrey className="px-24">
      <div className="pt-24">
        <PlatformAvatars chosen={logic.avatar} onChoose={setter(logic, "avatar")} size={64} markSize={16} />
      </div>
      <p className="mt-20 mb-40 text-13 text-ink-soft">不想用真实信息? 快来试试平台推荐的头像吧</p>
      <VelmoraLongButton
        title="确定"
        enabled={logic.avatar !== ""}
        onPressed={logic.avatar ? logic.updateUserAvatar.run : undefined}
      />
    </Page>
  );
});

export const ChoosePlatformAvatarBinding = binding(ChoosePlatformAvatarPage, ChoosePlatformAvatarLogic);
