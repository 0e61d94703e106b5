import { when } from "mobx";
import { StorageManager } from "@/common/storage";
import { takeNews } from "@/controller/phone_news";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { pause } from "@/core/pause";
import { isAtRest } from "@/new_version";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { permissions } from "@/platform/permissions/permissions";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";

/** In milliseconds: first what they have done stands on the screen. */
const SOON = 1_000;

/** Once, when it helps the user: whoever they now wait for answers while the app is closed. False if they have gone on: the next time. */
export async function offerNotices(reason: string): Promise<boolean> {
  const canAllow = phoneNotices.isPossible && (await permissions.status("notifications")) === "undecided";
  if (StorageManager.wereNoticesOffered() || !(canAllow || phoneNotices.needsHomeScreen)) return true;
  const { top } = navigator;
  await pause(SOON);
  if (navigator.top !== top || top?.kind !== "page" || VelmoraLoading.shown.length > 0) return false;
  StorageManager.saveNoticesOffered(true);
  void navigator.openSheet(<Offer reason={reason} canAllow={canAllow} />);
  return true;
}

/** For who has greeted somebody: not over the next sentence that they type, but once they rest at home, if need be after the next start. */
export async function offerNoticesAtHome(): Promise<void> {
  if (!StorageManager.wereNoticesOffered()) StorageManager.saveNoticesOffered(false);
  const profile = find(ProfileController);
  const { token } = profile; // whoever signs in next, or in the other role, isn't asked for them
  do await when(isAtRest);
  while (token === profile.token && !(await offerNotices("对方回复您、邀请您面试时，手机会马上通知您")));
}

const Offer = ({ reason, canAllow }: { reason: string; canAllow: boolean }) => {
  const layer = useLayer();
  const allow = async () => {
    const answer = permissions.request("notifications"); // in the tap: browsers ask at no other time
    layer.close();
    if ((await answer) === "granted") await takeNews();
  };
  return (
    <TitledSheet
      title="开启消息通知"
      footer={
        canAllow ? (
          <>
            <VelmoraLongButton {...quietLook} title="暂不开启" onPressed={() => layer.close()} />
            <VelmoraLongButton title="开启" onPressed={allow} />
          </>
        ) : (
          <VelmoraLongButton title="知道了" onPressed={() => layer.close()} />
        )
      }
    >
      <p className="pb-20 text-14 leading-22 text-ink-soft">
        {reason}
        {!canAllow && `。${phoneNotices.wayToHomeScreen}`}
      </p>
    </TitledSheet>
  );
};
