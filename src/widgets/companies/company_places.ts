import { navigator } from "@/core/navigator";
import type { CompanyAddress, CompanyAlbum, CompanyDetailModel } from "@/model/company_detail_model";
import { isOnMap } from "@/utils/directions";
import { VelmoraToast } from "@/widgets/velmora_toast";

const PREVIEWED = 5;

/** What a company's page shows of the album: two videos at most, then pictures. */
export function albumPreview({ album }: CompanyDetailModel): CompanyAlbum[] {
  const videos = (album ?? []).filter(({ type }) => type === 2).slice(0, 2);
  return [...videos, ...(album ?? []).filter(({ type }) => type === 1)].slice(0, PREVIEWED);
}

export function showAlbumItem({ type, url }: CompanyAlbum) {
  if (type === 1) void navigator.open("/PictureViewerPage", { urls: [url ?? ""], index: 0 });
  else void navigator.open("/VideoPlayerPage", { url: url ?? "" });
}

/** The way to one of the company's addresses. */
export function showOnMap({ mapDetails, lat, lon }: CompanyAddress, { abbreviation }: CompanyDetailModel) {
  const place = { latitude: Number(lat), longitude: Number(lon) };
  if (!isOnMap(place)) return VelmoraToast.show("暂无位置信息，无法导航");
  const corporationName = abbreviation ?? "";
  void navigator.open("/CompanyAddressPage", { address: mapDetails ?? "", corporationName, ...place });
}
