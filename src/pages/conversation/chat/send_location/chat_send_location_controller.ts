/*
 * Lets the user choose a place and closes the page with it. A place comes from the company's list,
 * from a search by name or from a street near the pin, and each way ends in `selectedLocation`. A
 * place from the last two is also kept in `picked`, which takes the place of the list. PlaceChoice
 * holds the map, the pin and the search; two reactions set up in `onInit` carry its changes over.
 */
import { makeAutoObservable, reaction } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import type { MapAroundDatum } from "@/model/map_around_model";
import type { MapSearchModel } from "@/model/map_search_model_list";
import { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { CompanyApi } from "@/net/apis/company_api";
import { wholeList } from "@/net/list_reply";
import { PlaceChoice, pointOf } from "@/widgets/places/place_choice";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** A place of work for the chat: one of the company's, or one that was found by its name. */
export class ChatSendLocationController implements Logic {
  page!: PageOf<"/jobhunter/conversation/sendLocationList">;
  /**
   * The arrow function looks up the method only when a place is picked, after the constructor has
   * bound it.
   */
  readonly places = new PlaceChoice({ onPicked: (result) => this.chooseSearchMapAddress(result) });
  readonly companyLocationList = new PagedList<ChatSendLocationModel>(
    () => wholeList(CompanyApi.getSelfCompanyLocationList()),
    ({ addrId }) => addrId,
  );
  /** Stands in place of the company's. */
  picked: ChatSendLocationModel | null = null;
  /**
   * The place that will be sent. It is the same object as `picked` or a row of the company's list,
   * since the view marks the selected row by identity.
   */
  selectedLocation: ChatSendLocationModel | null = null;

  constructor() {
    makeAutoObservable(this, { page: false, places: false, companyLocationList: false }, { autoBind: true });
  }

  onInit() {
    this.places.openAt({ mapDetails: null, lat: null, lon: null });
    this.page.whileOpen(
      reaction(() => this.places.isSearching, this.beginSearch),
      reaction(() => this.places.selected, this.followPin),
    );
  }

  /**
   * Starting a search drops what was picked before and falls back to the company's first address,
   * or to null if it has none. The end of a search changes nothing.
   */
  private beginSearch(isSearching: boolean) {
    if (!isSearching) return;
    this.picked = null;
    this.places.nearby.clear();
    this.select(this.companyLocationList.rows[0] ?? null);
  }

  select(place: ChatSendLocationModel | null) {
    this.selectedLocation = place;
    // Longitude comes first, as in "116.4,39.9". For no place the text is "undefined,undefined";
    // when no point comes of it, the pin stays where it is.
    const point = pointOf(`${place?.lon},${place?.lat}`);
    if (point) this.places.setLocation(point);
  }

  private chooseSearchMapAddress(result: MapSearchModel) {
    this.picked = addressOf(result);
    this.select(this.picked);
  }

  /** Where a street has been found, the pin shows the door. */
  private followPin(street: MapAroundDatum | null) {
    // As long as no streets have been asked for, a change of the selected street must not replace
    // a company address.
    if (this.places.nearby.state === "idle") return;
    if (street) this.picked = addressOf(street);
    // Without a street nothing is selected, though `picked` stays on show; sending then asks for
    // an address.
    this.selectedLocation = street && this.picked;
  }

  sendLocation() {
    const { selectedLocation } = this;
    // A latitude such as "39.9" closes the page with the place. An empty one means a place without
    // coordinates and gets 请选择正确地址; with nothing selected it is 请选择地址.
    if (selectedLocation?.lat) this.page.close(selectedLocation);
    else VelmoraToast.show(selectedLocation?.lat === "" ? "请选择正确地址" : "请选择地址");
  }
}

function addressOf({ address, name, location, pname, adname, cityname }: MapSearchModel | MapAroundDatum) {
  // "116.4,39.9" gives lon "116.4" and lat "39.9". A missing location gives two empty strings,
  // which `sendLocation` tells apart from no selection.
  const [lon = "", lat = ""] = (location ?? "").split(",");
  return new ChatSendLocationModel({
    mapDetails: address || name,
    lat,
    lon,
    province: pname,
    district: adname,
    city: cityname,
    corporationName: name,
  });
}
