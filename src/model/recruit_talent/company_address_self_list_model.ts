import { anyText, id, int, record } from "@/core/record";
import { rowsPage } from "../pages";

/** A work address of the company. */
export class CompanyAddressSelfListModelRows extends record({
  addrId: id,
  details: anyText, // floor, unit and door
  mapDetails: anyText, // the place as the map names it
  lat: anyText,
  lon: anyText,
  corporationId: id,
  deleted: int,
  province: anyText,
  district: anyText,
  city: anyText,
  street: anyText,
  areaId: id,
  createTime: anyText,
  createBy: anyText,
  corporationName: anyText,
  beDefault: int, // 1 for the default address
}) {}

/** The same address where a chat sends it or an interview takes place. */
export { CompanyAddressSelfListModelRows as ChatSendLocationModel };

export class CompanyAddressSelfListModel extends record(rowsPage(() => CompanyAddressSelfListModelRows)) {}
