import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { Page } from "@/widgets/page";
import { ChoiceMark } from "@/widgets/sheets/choice_mark";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ChoosePlatformAvatarLogic } from "./choose_platform_avatar_logic";

export const ChoosePlatformAvatarPage = observer(() => {
  const logic = useLogic(ChoosePlatformAvatarLogic);
  return (
    <Page title="平台头像" background="#F5F5F5" className="px-24">
      <div role="radiogroup" aria-label="平台头像" className="flex justify-between pt-24">
        {EnvConfig.current.defaultAvatars.map((avatar, index) => (
          <button
            key={avatar}
            type="button"
            role="radio"
            aria-checked={avatar === logic.avatar}
            aria-label={`头像${index + 1}`}
            className="relative size-64 active:opacity-70"
            onClick={() => {
              logic.avatar = avatar;
            }}
          >
            {VelmoraImage.userAvatar(avatar, { width: 64, height: 64 })}
            <span className="absolute top-0 right-0 flex">
              <ChoiceMark isChosen={avatar === logic.avatar} size={16} />
            </span>
          </button>
        ))}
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
