import { Drawer } from "@base-ui/react/drawer";
import { useState } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { CloseButton } from "../icon_button";
import { VelmoraImage } from "../velmora_image";
import { ConfirmButtonView } from "../velmora_long_button";
import { SheetPanel } from "./base_bottom_widget";
import { ChoiceMark } from "./choice_mark";

/** The address of one of the platform's avatars; null in its place for a user who would rather take a photo. */
export interface AvatarWish {
  avatar: string | null;
}

/** For a user without an avatar. Null when the sheet is left without a choice. */
export const authenticatedAvatarDialog = () => navigator.openSheet<AvatarWish>(<PlatformAvatars />);

function PlatformAvatars() {
  const layer = useLayer();
  const { defaultAvatars } = EnvConfig.current;
  const [chosen, setChosen] = useState(defaultAvatars[0] ?? null);
  const answer = (avatar: string | null) => layer.close({ avatar } satisfies AvatarWish);
  return (
    <SheetPanel radius={26} className="px-24">
      <header className="relative flex h-70 items-center justify-center">
        <Drawer.Title className="text-22 font-medium">平台头像</Drawer.Title>
        <CloseButton className="absolute -right-11" />
      </header>
      <div role="radiogroup" aria-label="平台头像" className="flex justify-between py-10">
        {defaultAvatars.map((avatar, index) => (
          <button
            key={avatar}
            type="button"
            role="radio"
            aria-checked={avatar === chosen}
            aria-label={`头像${index + 1}`}
            className="relative size-60"
            onClick={() => setChosen(avatar)}
          >
            {VelmoraImage.userAvatar(avatar, { width: 60, height: 60 })}
            <span className="absolute top-0 right-0 flex">
              <ChoiceMark isChosen={avatar === chosen} size={12} />
            </span>
          </button>
        ))}
      </div>
      <p className="mt-10 text-14 text-ink-soft">不想用真实信息? 快来试试平台推荐的头像吧</p>
      <div className="my-20 flex items-center gap-16 text-14 text-brand">
        <button
          type="button"
          aria-label="拍照或选择照片"
          className="flex active:opacity-60"
          onClick={() => answer(null)}
        >
          <VelmoraImage source="assets/images/camera1.svg" width={64} height={64} />
        </button>
        使用真实头像更容易获得招聘方青睐
      </div>
      <ConfirmButtonView text="确定" onTap={() => answer(chosen)} />
      <div className="h-20" />
    </SheetPanel>
  );
}
