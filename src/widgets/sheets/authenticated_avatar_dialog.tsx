import { useState } from "react";
import { ofRole } from "@/controller/of_role";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { PlatformAvatars } from "../photos/platform_avatars";
import { VelmoraImage } from "../velmora_image";
import { ConfirmButtonView } from "../velmora_long_button";
import { TitledSheet } from "./titled_sheet";

/** The address of one of the platform's avatars; null in its place for a user who would rather take a photo. */
export interface AvatarWish {
  avatar: string | null;
}

/** For a user without an avatar. Null when the sheet is left without a choice. */
export const authenticatedAvatarDialog = () => navigator.openSheet<AvatarWish>(<AvatarSheet />);

function AvatarSheet() {
  const layer = useLayer();
  const [chosen, setChosen] = useState(EnvConfig.current.defaultAvatars[0] ?? null);
  const answer = (avatar: string | null) => layer.close({ avatar } satisfies AvatarWish);
  return (
    <TitledSheet
      title="平台头像"
      className="pt-28"
      footer={<ConfirmButtonView text="确定" onTap={() => answer(chosen)} />}
    >
      <PlatformAvatars chosen={chosen} onChoose={setChosen} size={60} markSize={12} />
      <p className="mt-20 text-14 text-ink-soft">不想用真实信息? 快来试试平台推荐的头像吧</p>
      <div className="mt-20 mb-8 flex items-center gap-16 text-14 text-brand">
        <button type="button" aria-label="拍照或选择照片" className="flex" onClick={() => answer(null)}>
          <VelmoraImage source="assets/images/camera1.svg" width={64} height={64} />
        </button>
        使用真实头像更容易获得{ofRole({ jobSeeker: "招聘方", recruiter: "求职者" })}青睐
      </div>
    </TitledSheet>
  );
}
