/*
 * Splits the album passed by the opener into photos and videos and keeps track of the open tab.
 * Lists and tabs are derived from the page's arguments; the one thing stored is the tab the user
 * chose.
 */
import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import type { CompanyAlbum } from "@/model/company_detail_model";
import { AppNavigator } from "@/routes/app_navigator";
import { AlbumType } from "@/shared/codes";

/**
 * These are neither the album's type codes nor tab positions: without videos, IMAGE is 1 but
 * stands at index 0.
 */
export enum AlbumTabType {
  VIDEO,
  IMAGE,
}

/** A company's photos and videos, each kind in a tab of its own. */
export class CompanyAlbumLogic implements Logic {
  page!: PageOf<"/CompanyAlbumPage">;
  /**
   * Null until a tab has been chosen; until then the first tab counts.
   */
  private chosen: AlbumTabType | null = null;

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  private get albumList(): CompanyAlbum[] {
    return this.page.args.album ?? [];
  }

  get videoList(): CompanyAlbum[] {
    return this.albumList.filter(({ type }) => type === AlbumType.video);
  }

  get imageList(): CompanyAlbum[] {
    return this.albumList.filter(({ type }) => type === AlbumType.picture);
  }

  get tabList(): { type: AlbumTabType; name: string; items: CompanyAlbum[] }[] {
    const photos = { type: AlbumTabType.IMAGE, name: "公司照片", items: this.imageList };
    if (this.videoList.length === 0) return [photos];
    return [{ type: AlbumTabType.VIDEO, name: "公司视频", items: this.videoList }, photos];
  }

  /** Videos come first where there are any. */
  get albumTabType(): AlbumTabType {
    // The first tab is there even for an empty album, because tabList always holds the photos.
    return this.chosen ?? this.tabList[0]!.type;
  }
  set albumTabType(type: AlbumTabType) {
    this.chosen = type;
  }

  jumpToPlayMedia({ type, url }: CompanyAlbum) {
    if (type === AlbumType.picture) void AppNavigator.toPictureViewer([url ?? ""]);
    else void AppNavigator.toVideoPlayer(url ?? "");
  }
}
