/*
 * Lists map apps in a sheet and closes it with the whole MapApp that was tapped, not just its
 * name.
 */
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { SheetPanel } from "./base_bottom_widget";

/** A map app on the phone that can lead the way. */
export interface MapApp {
  /**
   * Forms the React key together with name, so two apps of one kind can both be listed if their
   * names differ.
   */
  kind: string;
  name: string;
}

/**
 * A kind found here overrides the app's own name: "amap" reads 高德地图 whatever its name says. Other
 * kinds show their name.
 */
const NAMES: Record<string, string> = { apple: "苹果地图", google: "谷歌地图", amap: "高德地图", baidu: "百度地图" };

export function AvailableMap({ apps, destination }: { apps: MapApp[]; destination: string }) {
  const layer = useLayer();
  return (
    <SheetPanel className="text-center">
      <LayerTitle className="h-40 truncate px-24 text-14 leading-40 text-ink-faint">导航到: {destination}</LayerTitle>
      <div className="border-y-[0.5px] border-[#DFDFDF]">
        {apps.map((app) => (
          <button
            key={app.kind + app.name}
            type="button"
            className="block h-40 w-full border-[#DFDFDF] text-18 not-first:border-t-[0.5px] presses-row"
            onClick={() => layer.close(app)}
          >
            {NAMES[app.kind] ?? app.name}
          </button>
        ))}
      </div>
      <div className="h-10" />
    </SheetPanel>
  );
}
