import { anyText, int, list, nested, optional, record } from "@/core/record";

/** One place of the service region. */
export class AreaInfoModel extends record({ id: int, name: anyText }) {}

/** Places under their initial letter. */
export class AreaModel extends record({ py: anyText, subList: optional(list(nested(() => AreaInfoModel))) }) {}

const areas = optional(list(nested(() => AreaModel)));

export class AreaListModel extends record({ DISTRICT: areas, CITY: areas, PROVINCE: areas, STREET: areas }) {}
