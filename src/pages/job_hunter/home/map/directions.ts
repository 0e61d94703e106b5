import { VelmoraToast } from "@/widgets/velmora_toast";

interface Destination {
  name: string;
  latitude: number | null;
  longitude: number | null;
}

/** Until the app can hand over to a map app. */
export async function showDirections({ latitude, longitude }: Destination) {
  const isKnown = latitude !== null && longitude !== null;
  VelmoraToast.show(isKnown ? "未安装地图软件" : "暂无位置信息，无法导航");
}
