import { device } from "../device/device";

/** Where the way leads: a name and its coordinates, in the Chinese grid that the app's maps use. */
export interface Destination {
  name: string;
  latitude: number;
  longitude: number;
}

/** A map app that can lead the way. */
export interface MapsApp {
  kind: "apple" | "amap" | "baidu";
  name: string;
}

/** What a map service opens with: its own app where there is one, else its web page. */
const addresses: Record<MapsApp["kind"], (to: { name: string; at: string; reversed: string }) => string> = {
  apple: ({ at }) => `https://maps.apple.com/?daddr=${at}`,
  amap: ({ name, reversed }) =>
    `https://uri.amap.com/navigation?to=${reversed},${name}&mode=car&coordinate=gaode&callnative=1`,
  baidu: ({ name, at }) =>
    `https://api.map.baidu.com/direction?origin=${encodeURIComponent("我的位置")}&destination=latlng:${at}%7Cname:${name}&mode=driving&region=${encodeURIComponent("全国")}&coord_type=gcj02&output=html&src=webapp.velmora.app`,
};

/** The phone's map apps. A browser cannot tell which there are: it offers the services that answer everywhere in China. */
export const mapsApps = {
  async installed(): Promise<MapsApp[]> {
    const apps: MapsApp[] = [
      { kind: "amap", name: "高德地图" },
      { kind: "baidu", name: "百度地图" },
    ];
    return device.isIOS ? [{ kind: "apple", name: "苹果地图" }, ...apps] : apps;
  },
  /** The address that opens the app, or its web page, with the way. */
  directions({ kind }: MapsApp, { name, latitude, longitude }: Destination): string {
    const to = {
      name: encodeURIComponent(name),
      at: `${latitude},${longitude}`,
      reversed: `${longitude},${latitude}`,
    };
    return addresses[kind](to);
  },
};
