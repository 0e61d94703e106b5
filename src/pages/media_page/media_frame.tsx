import { X } from "lucide-react";
import type { ReactNode } from "react";
import { useLayer } from "@/core/navigator_view";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";

/** A black page whose picture lies behind the bar with the close icon. */
export function MediaFrame({ children }: { children: ReactNode }) {
  const layer = useLayer();
  const close = (
    <button
      type="button"
      aria-label="关闭"
      className="z-10 flex size-44 items-center justify-center text-white"
      onClick={() => layer.close()}
    >
      <X className="size-22" strokeWidth={1.8} />
    </button>
  );
  return (
    <div className="relative h-full bg-black text-white">
      {children}
      <div className="absolute inset-x-0 top-0">
        <VelmoraAppBar bgColor="transparent" backIcon={close} />
      </div>
    </div>
  );
}
