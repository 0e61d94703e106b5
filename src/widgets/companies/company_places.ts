/*
 * Picks the album items for a company's page and decides where a tap on an item or an address
 * leads. Nothing is kept between calls: a tap goes on through `AppNavigator`, or ends in a toast
 * when the address has no usable place.
 */
import { isOnMap } from "@/actions/directions";
import type { CompanyAddress, CompanyAlbum, CompanyDetailModel } from "@/model/company_detail_model";
import { AppNavigator } from "@/routes/app_navigator";
import { AlbumType } from "@/shared/codes";
import { VelmoraToast } from "@/widgets/velmora_toast";

const PREVIEWED = 5;

/** What a company's page shows of the album: two videos at most, then pictures. */
export function albumPreview({ album }: CompanyDetailModel): CompanyAlbum[] {
  // Cut to two before the pictures join, which leaves these at least three of the five places.
  // Items of other types pass neither filter.
  const videos = (album ?? []).filter(({ type }) => type === AlbumType.video).slice(0, 2);
  return [...videos, ...(album ?? []).filter(({ type }) => type === AlbumType.picture)].slice(0, PREVIEWED);
}

/**
 * Whatever is not a picture goes to the player.
 */
export const showAlbumItem = ({ type, url }: CompanyAlbum) =>
  void (type === AlbumType.picture ? AppNavigator.toPictureViewer([url ?? ""]) : AppNavigator.toVideoPlayer(url ?? ""));

/** The way to one of the company's addresses. */
export function showOnMap({ mapDetails, lat, lon }: CompanyAddress, { abbreviation }: CompanyDetailModel) {
  // `Number` makes NaN of "廊坊" but 0 of null, so the check that follows has to refuse more than
  // NaN.
  const place = { latitude: Number(lat), longitude: Number(lon) };
  if (!isOnMap(place)) return VelmoraToast.show("暂无位置信息，无法导航");
  const corporationName = abbreviation ?? "";
  void AppNavigator.toCompanyAddress({ address: mapDetails ?? "", corporationName, ...place });
}
