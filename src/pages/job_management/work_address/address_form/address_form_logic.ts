import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { CompanyAddressSelfListModelRows } from "@/model/recruit_talent/company_address_self_list_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { OnceAdded } from "@/net/idempotency";
import { pointOf } from "@/widgets/places/place_choice";
import { VelmoraToast } from "@/widgets/velmora_toast";

/**
 * An address of the company: a place on the map, and the door. A recruiter adds one on the way to a post; the company's
 * own forms add and change them, and say which is the default one.
 */
export class AddressFormLogic implements Logic {
  page!: PageOf<
    | "/job_management/address_add"
    | "/job_management/common/company_address_add"
    | "/job_management/common/company_address_edit"
  >;
  /** What the form holds; the record that was handed over stays as it is. */
  address = new CompanyAddressSelfListModelRows();
  community = "";
  private readonly adding = new OnceAdded(async () =>
    ((await granted(CompanyApi.getCompanyAddressSelfList())).rows ?? []).map(({ addrId }) => ({ id: addrId })),
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.address = this.page.arguments ?? this.address;
  }

  get isComplete(): boolean {
    return !!this.address.mapDetails && !!this.address.details;
  }

  setDoor(details: string) {
    this.address = this.address.with({ details });
  }

  setCommunity(community: string) {
    this.community = community;
  }

  /** There is always one default address, so that one can only be replaced. */
  setDefault(isDefault: boolean) {
    if (this.page.arguments?.beDefault === 1) return VelmoraToast.show("如需更换，请将其他地址设为默认地址");
    this.address = this.address.with({ beDefault: isDefault ? 1 : 0 });
  }

  async toSelectWorkAddress() {
    const place = await navigator.open("/job_management/select_work_address", this.address);
    if (!place) return;
    const { pname: province, cityname: city, adname: district } = place;
    const street = place.address || place.name; // villages often have no more than their name
    const { latitude, longitude } = pointOf(place.location) ?? {};
    this.address = this.address.with({
      province,
      city,
      district,
      street,
      mapDetails: street,
      ...(latitude && { lat: String(latitude), lon: String(longitude) }),
    });
  }

  readonly save = new Task(
    async (ask) => {
      if (!this.address.mapDetails) return VelmoraToast.show("请输入工作地点");
      if (!this.address.details) return VelmoraToast.show("请输入楼层/单元室/门牌号");
      await ask(granted(this.send()));
      this.page.close(true);
    },
    { busy: "" },
  );

  private send() {
    const { addrId, province, city, district, street, mapDetails, details, lat, lon, beDefault } = this.address;
    const corporationId = find(ProfileController).userInfo?.corporationId ?? "";
    const place = { province, city, district, street, mapDetails, details, lat: Number(lat), lon: Number(lon) };
    const all = { corporationId, address: details, ...place, beDefault: beDefault ?? 0 };
    const isOnTheWay = this.page.name === "/job_management/address_add";
    const { community } = this;
    const added = isOnTheWay ? { corporationId: Number(corporationId), ...place, community } : all;
    const change = (addrId: number | null) =>
      CompanyApi.updateCompanyAddress({ addrId, ...all, ...(isOnTheWay && { community }) });
    return addrId === null
      ? this.adding.run<unknown>(() => CompanyApi.saveCompanyAddress(added), change)
      : change(addrId);
  }
}
