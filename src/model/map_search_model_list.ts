import { record, required, text } from "@/core/record";
import { everyPlace } from "./map_around_model";

const given = required(text, "");

/** A place found by its name; `MapAroundDatum.fromJson(place.toJson())` makes it one of those near a point. */
export class MapSearchModel extends record({
  address: given,
  pname: given,
  cityname: given,
  type: given,
  typecode: given,
  shopinfo: given,
  adname: given,
  name: given,
  location: given,
  id: given,
}) {}

export class MapSearchModelList extends record({ data: everyPlace(MapSearchModel) }) {}
