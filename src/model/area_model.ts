import { anyText, id, record } from "@/core/record";
import { listOf } from "./fields";

/** One place of the service region. */
export class AreaInfoModel extends record({ id, name: anyText }) {}

/** Places under their initial letter. */
export class AreaModel extends record({ py: anyText, subList: listOf(() => AreaInfoModel) }) {}

const areas = listOf(() => AreaModel);

export class AreaListModel extends record({ DISTRICT: areas, CITY: areas, PROVINCE: areas, STREET: areas }) {}
