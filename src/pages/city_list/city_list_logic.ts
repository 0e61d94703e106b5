import { makeAutoObservable, observableRef } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { type AreaInfoModel, AreaModel } from "@/model/area_model";
import type { ApiResponse } from "@/net/api_response";
import { AreaType, SystemDictApi } from "@/net/apis/system_dict_api";
import { wholeList } from "@/net/list_reply";
import { initialOf } from "@/shared/initial_of";
import { VelmoraToast } from "@/widgets/velmora_toast";

const TITLES = ["市", "县/区", "镇/乡/街道", "村/居委会/小区"];
const STREET = 2;
const VILLAGE = 3;

/** All places of a level come at once. */
const level = (load: () => Promise<ApiResponse<AreaModel[]>>) => new PagedList<AreaModel>(() => wholeList(load()));

/** Chooses the home area. City and district are settled; a town and its village are picked inside them. */
export class CityListLogic implements Logic {
  page!: PageOf<"/city_list">;
  /** The chosen places, one for each level from the city down. */
  selectDatas: readonly AreaInfoModel[] = find(ProfileController).homeSelectArea.slice(0, TITLES.length);
  private index = 0;
  readonly streets = level(() => SystemDictApi.getAreaList(AreaType.STREET));
  readonly villages = level(() =>
    SystemDictApi.getAreaList(AreaType.VILLAGE, this.selectDatas[STREET]?.id ?? undefined),
  );

  constructor() {
    makeAutoObservable(this, { page: false, selectDatas: observableRef }, { autoBind: true });
  }

  /** City and district only. */
  get isTwoLevel(): boolean {
    return this.page.arguments === true;
  }

  get levelTitles(): string[] {
    return this.isTwoLevel ? TITLES.slice(0, STREET) : TITLES;
  }

  /** The level whose places are shown. */
  get currentIndex(): number {
    return this.index;
  }
  set currentIndex(level: number) {
    if (level === VILLAGE && !this.selectDatas[STREET]) VelmoraToast.show("请先选择镇/乡/街道");
    else this.index = level;
  }

  /** What a settled level offers: the one place that is chosen. */
  get settledGroup(): AreaModel {
    const place = this.selectDatas[this.index];
    return new AreaModel({ py: initialOf(place?.name ?? ""), subList: place ? [place] : [] });
  }

  selectRightModel(place: AreaInfoModel) {
    if (this.index < STREET) return;
    this.keep(this.index, place);
  }

  deleteSelectStreet() {
    this.keep(STREET);
  }

  deleteSelectVillage() {
    this.keep(VILLAGE);
  }

  clearSelectData() {
    this.keep(STREET);
  }

  saveSelectDatas() {
    find(ProfileController).homeSelectArea = [...this.selectDatas];
    this.page.close();
  }

  /** Keeps what is chosen above a level; a change of the town takes its villages along. */
  private keep(level: number, ...chosen: AreaInfoModel[]) {
    const street = this.selectDatas[STREET];
    this.selectDatas = [...this.selectDatas.slice(0, level), ...chosen];
    if (this.selectDatas[STREET]?.id !== street?.id) this.villages.clear();
    if (!this.selectDatas[STREET] && this.index === VILLAGE) this.index = STREET;
  }
}
