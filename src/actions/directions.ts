import { Task } from "@/core/task";
import { type Destination, mapsApps } from "@/platform/maps_apps/maps_apps";
import { openOutside } from "@/widgets/in_browser";
import { VelmoraBottomSheet } from "@/widgets/sheets/velmora_bottom_sheet";
import { VelmoraToast } from "@/widgets/velmora_toast";

export interface Place {
  latitude: number | null;
  longitude: number | null;
}

/** Places without a position have no coordinates, or zeros. */
export const isOnMap = <P extends Place>(place: P): place is P & { latitude: number; longitude: number } =>
  !!place.latitude && !!place.longitude;

/** For every "directions" button: asks which map app to use, and opens it. */
export const showDirections = new Task(async (_, to: Place & Pick<Destination, "name">) => {
  if (!isOnMap(to)) return VelmoraToast.show("暂无位置信息，无法导航");
  const apps = await mapsApps.installed();
  if (apps.length === 0) return VelmoraToast.show("未安装地图软件");
  const app = await VelmoraBottomSheet.showAvailableMap(apps, to.name);
  if (app) openOutside(mapsApps.directions(app, to));
}).run;
