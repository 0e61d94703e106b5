/*
 * Lets the user choose a place and saves it as their address. The page's argument opens
 * PlaceChoice; saveAddress takes the chosen place from it, sends it and then fires
 * UpdateMyAddressEvent. saved keeps the place of the last success, and through isSaved a repeated
 * save does nothing.
 */
import { makeAutoObservable } from "mobx";
import { EventBusController, UpdateMyAddressEvent } from "@/common/event_model";
import type { Logic, PageOf } from "@/core/layer";
import { Task } from "@/core/task";
import type { MapAroundDatum } from "@/model/map_around_model";
import { granted } from "@/net/api_response";
import { UserApi } from "@/net/apis/user_api";
import { PlaceChoice, pointOf } from "@/widgets/places/place_choice";

/** Where the user lives. */
export class EditMyAddressLogic implements Logic {
  page!: PageOf<"/jobhunter/edit_my_address">;
  readonly places = new PlaceChoice();
  /** The one that the server has. */
  private saved: MapAroundDatum | null = null;

  constructor() {
    makeAutoObservable(this, { page: false, places: false }, { autoBind: true });
  }

  onInit() {
    this.places.open(pointOf(this.page.arguments));
  }

  get isSaved(): boolean {
    // Compared as objects, not by their fields. With nothing selected it is false, although saved
    // starts as null too.
    return this.places.selected !== null && this.places.selected === this.saved;
  }

  readonly saveAddress = new Task(
    async (ask) => {
      if (this.isSaved) return;
      const chosen = await ask(this.places.take());
      if (!chosen) return;
      const { cityname, adname, pname, address, name } = chosen.place;
      // Awaited without ask, so that the event is still fired if the page closes meanwhile; a
      // refusal throws here and leaves saved as it was.
      await granted(
        UserApi.saveUserAddress({
          city: cityname ?? "",
          details: address || (name ?? ""), // villages often have no more than their name
          district: adname ?? "",
          lat: chosen.latitude,
          lon: chosen.longitude,
          province: pname ?? "",
        }),
      );
      this.saved = chosen.place;
      EventBusController.eventBus.fire(new UpdateMyAddressEvent());
    },
    { busy: "" },
  );
}
