/*
 * Checks which album items a company's page shows and in what order, and that an address opens the
 * map only with usable coordinates.
 */
import { expect, test } from "vitest";
import { navigator } from "@/core/navigator";
import { CompanyAddress, CompanyAlbum, CompanyDetailModel } from "@/model/company_detail_model";
import { openLogic, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { albumPreview, showOnMap } from "./company_places";

// In the second row the third 2 is one video too many, and the fourth 1 no longer fits within
// five. A 3 is neither video nor picture and is left out.
test.each([
  { types: [], shown: [] },
  { types: [1, 2, 2, 1, 2, 1, 1], shown: [2, 2, 1, 1, 1] },
  { types: [1, 3, 1], shown: [1, 1] },
])("of an album $types the page shows $shown", ({ types, shown }) => {
  const album = types.map((type) => new CompanyAlbum({ type }));
  expect(albumPreview(new CompanyDetailModel({ album })).map(({ type }) => type)).toEqual(shown);
});

test.each([
  { lat: "39.5", lon: "116.7", opens: "/CompanyAddressPage" },
  { lat: null, lon: "116.7", opens: "" },
  { lat: "廊坊", lon: "116.7", opens: "" },
])("an address at $lat, $lon opens '$opens'", ({ opens, ...place }) => {
  startApp();
  openLogic(class Below {});
  showOnMap(new CompanyAddress({ ...place, mapDetails: "新华路" }), new CompanyDetailModel({}));
  // Compared as a pair, so that each case has exactly one outcome: a page without a toast, or a
  // toast while the page below stays on top.
  expect([navigator.top?.name, VelmoraToast.text !== ""]).toEqual([opens, opens === ""]);
});
