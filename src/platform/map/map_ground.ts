import { CRS, GridLayer, LatLng, Projection, TileLayer } from "leaflet";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { fromChinese, toChinese } from "../location/chinese_grid";
import { StreetLayer } from "./street_layer";

/** Who draws map tiles, by their address: the attribution that they ask for, and whether places lie as on Chinese maps. */
const sources = [
  { address: /openstreetmap/, credit: "© OpenStreetMap", isChinese: false },
  { address: /autonavi|\bamap\b/, credit: "© 高德地图", isChinese: true },
  { address: /gtimg|\bqq\.com/, credit: "© 腾讯地图", isChinese: true },
];

const { SphericalMercator } = Projection;
const converting: Projection = {
  ...SphericalMercator,
  project({ lat, lng }) {
    const { latitude, longitude } = fromChinese({ latitude: lat, longitude: lng });
    return SphericalMercator.project(new LatLng(latitude, longitude));
  },
  unproject(point) {
    const { lat, lng } = SphericalMercator.unproject(point);
    const { latitude, longitude } = toChinese({ latitude: lat, longitude: lng });
    return new LatLng(latitude, longitude);
  },
};

/** For all other tiles: positions are still those of Chinese maps, and stand where these tiles have them. */
const onOtherTiles: CRS = Object.assign({}, CRS.EPSG3857, { projection: converting });

/** Nobody knows the streets: squares show that the map moves. */
class Squares extends GridLayer {
  override createTile(): HTMLElement {
    const tile = document.createElement("div");
    tile.className = "map-squares";
    return tile;
  }
}

/** What lies below the markers. */
export function mapGround(): { layer: GridLayer; crs: CRS; credit?: string } {
  const { mapTiles, hasStreetMap } = EnvConfig.current;
  const ways = { updateWhenIdle: false, updateWhenZooming: false, keepBuffer: 2 };
  if (!mapTiles) return { layer: hasStreetMap ? new StreetLayer(ways) : new Squares(ways), crs: CRS.EPSG3857 };
  const { credit, isChinese } = sources.find(({ address }) => address.test(mapTiles)) ?? {};
  return {
    layer: new TileLayer(mapTiles, { ...ways, maxZoom: 19 }),
    crs: isChinese ? CRS.EPSG3857 : onOtherTiles,
    credit,
  };
}
