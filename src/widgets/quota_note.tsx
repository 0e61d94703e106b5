/*
 * Shows a monthly change quota as a small tinted bar, once LoadedView hands over the loaded
 * numbers. Whether onClose is given picks the layout: with it, one sentence holds both numbers and
 * a close button follows; without it, the total stands on the left and the remainder on the right.
 */
import { observer } from "mobx-react-lite";
import type { Loaded } from "@/core/loaded";
import type { Quota } from "@/widgets/quota";
import { IconButton } from "./icon_button";
import { LoadedView } from "./loaded_view";
import { VelmoraImage } from "./velmora_image";

interface QuotaNoteProps {
  /**
   * loadedQuota turns a missing or unreadable number into 0, so the bar then reads 0 and not NaN.
   */
  of: Loaded<Quota>;
  /** Where the user can close it. */
  onClose?: () => void;
}

/** How often something may still be changed this month. */
export const QuotaNote = observer(({ of, onClose }: QuotaNoteProps) => (
  <LoadedView of={of} isPart>
    {({ base, leave }) => (
      <p className="flex min-h-30 min-w-0 flex-1 items-center rounded-4 bg-[#F8D6D6]/50 pl-12 text-12 text-brand">
        <span className="min-w-0 flex-1 py-6">
          {onClose ? `注：每月可修改次数${base} 您本月还可修改${leave}次` : `每月可修改${base}次`}
        </span>
        {onClose ? (
          <IconButton label="关闭" className="-my-7" onTap={onClose}>
            <VelmoraImage source="assets/chat/chat_list_x.svg" width={10} height={10} color="var(--color-brand)" />
          </IconButton>
        ) : (
          <span className="px-12">剩余{leave}次</span>
        )}
      </p>
    )}
  </LoadedView>
));
