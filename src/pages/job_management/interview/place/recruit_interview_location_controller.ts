import { makeAutoObservable } from "mobx";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import { MapAroundDatum } from "@/model/map_around_model";
import { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { CompanyApi } from "@/net/apis/company_api";
import { wholeList } from "@/net/list_reply";
import { forWork, PlaceChoice } from "@/widgets/places/place_choice";

/** A place for an interview: near the pin, found by its name, or one of the company's own. */
export class RecruitInterviewLocationController implements Logic {
  page!: PageOf<"/job_management/interviewLocationPage">;
  readonly places = new PlaceChoice(forWork);
  readonly companyAddresses = new PagedList<ChatSendLocationModel>(
    () => wholeList(CompanyApi.getSelfCompanyLocationList()),
    ({ addrId }) => addrId,
  );
  /** The company's address that was chosen last, and what stands for it on the map. */
  private own: { address: ChatSendLocationModel; place: MapAroundDatum } | null = null;

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.places.openAt(this.page.args);
  }

  /** Until another place is chosen, or the map is moved by hand. */
  get chosenAddress(): ChatSendLocationModel | null {
    return this.own && this.own.place === this.places.selected ? this.own.address : null;
  }

  chooseAddress(address: ChatSendLocationModel) {
    const { mapDetails, lat, lon } = address;
    this.own = { address, place: new MapAroundDatum({ name: mapDetails, location: `${lon},${lat}` }) };
    this.places.select(this.own.place);
  }

  readonly finish = new Task(async (ask) => {
    if (this.page.args.lat && !this.places.isTouched) return this.page.close(); // it stays as it is, with its door
    const chosen = await ask(this.places.take());
    if (chosen) this.page.close(this.chosenAddress ?? addressOf(chosen.place, chosen));
  });
}

const addressOf = (
  { name, address, pname, cityname, adname }: MapAroundDatum,
  { latitude, longitude }: { latitude: number; longitude: number },
) =>
  new ChatSendLocationModel({
    mapDetails: address || name, // villages often have no more than their name
    lat: String(latitude),
    lon: String(longitude),
    province: pname,
    city: cityname,
    district: adname,
    corporationName: name,
  });
