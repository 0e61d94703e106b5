/*
 * Checks how an album is split into tabs, which tab opens first, and which page a tapped item
 * opens.
 */
import { expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { CompanyAlbum } from "@/model/company_detail_model";
import { openLogic, startApp } from "@/testing/app";
import { AlbumTabType, CompanyAlbumLogic } from "./company_album_logic";

/**
 * Type 1 is a photo and type 2 a video. Type 3 belongs to neither list, so the first case below
 * expects it in no tab.
 */
const photo = new CompanyAlbum({ url: "/a.png", type: 1 });
const video = new CompanyAlbum({ url: "/b.mp4", type: 2 });
const unknown = new CompanyAlbum({ url: "/c", type: 3 });

test.each([
  [[photo, unknown], ["公司照片"], AlbumTabType.IMAGE],
  [[photo, video], ["公司视频", "公司照片"], AlbumTabType.VIDEO],
])("videos come first where there are any", (album, tabs, first) => {
  startApp();
  const logic = openLogic(CompanyAlbumLogic, { album });
  expect([logic.tabList.map(({ name }) => name), logic.albumTabType]).toEqual([tabs, first]);
  expect(logic.tabList.at(-1)?.items).toEqual([photo]);
  // A tab set by hand wins over the default, also where videos would come first.
  logic.albumTabType = AlbumTabType.IMAGE;
  expect(logic.albumTabType).toBe(AlbumTabType.IMAGE);
  logic.page.close();
});

test("a photo opens alone in the viewer, a video in the player", () => {
  startApp();
  const logic = openLogic(CompanyAlbumLogic, { album: [photo, video] });
  logic.jumpToPlayMedia(photo);
  // The viewer takes a list of addresses, here with the tapped photo alone, and the player a
  // single one.
  expect([navigator.page?.name, navigator.page?.args.urls]).toEqual(["/PictureViewerPage", ["/a.png"]]);
  logic.jumpToPlayMedia(video);
  expect([navigator.page?.name, navigator.page?.args.url]).toEqual(["/VideoPlayerPage", "/b.mp4"]);
});
