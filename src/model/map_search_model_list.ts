import { record, required, text } from "@/core/record";
import { placeText } from "./map_around_model";

/** A place found by its name; `MapAroundDatum.fromJson(place.toJson())` makes it one of those near a point. */
export class MapSearchModel extends record({
  address: placeText,
  pname: placeText,
  cityname: placeText,
  type: placeText,
  typecode: placeText,
  shopinfo: placeText,
  adname: placeText,
  name: placeText,
  location: required(text, ""),
  id: placeText,
}) {}
