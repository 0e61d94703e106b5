import { X } from "lucide-react";
import type { ReactNode } from "react";
import { CloseButton } from "@/widgets/icon_button";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";

/**
 * A black page whose picture lies behind the bar with the close icon. The bar's shadow shows that icon on a white screenshot
 * too. The title is for screen readers alone.
 */
export function MediaFrame({ title, children }: { title: string; children: ReactNode }) {
  const close = (
    <CloseButton className="z-10">
      <X className="size-22" strokeWidth={1.8} />
    </CloseButton>
  );
  return (
    <SystemStateBar color={SystemColor.white} behind="black">
      <div className="relative h-full text-white">
        <h1 className="sr-only">{title}</h1>
        {children}
        <div className="pointer-events-none absolute inset-x-0 top-0 bg-linear-to-b from-black/70 pb-36 *:pointer-events-auto">
          <VelmoraAppBar bgColor="transparent" backIcon={close} />
        </div>
      </div>
    </SystemStateBar>
  );
}
