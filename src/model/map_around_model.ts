import { type Kind, nested, record, text } from "@/core/record";
import { type RecordType, required } from "./fields";

/** The map service sends an empty list for a text that it lacks. */
export const placeText: Kind<string | null> = {
  read: (json) => (typeof json === "string" ? json : null),
  write: (value) => value,
};

/** One place that cannot be read does not lose the others. */
export const placesOf = <T extends { toJson(): unknown }>(type: RecordType<T>): Kind<T[]> => ({
  read(json) {
    if (!Array.isArray(json)) throw new TypeError("a list was expected");
    return json.flatMap((place) => {
      try {
        return nested(type).read(place) ?? [];
      } catch {
        return [];
      }
    });
  },
  write: (places) => places.map((place) => place.toJson()),
});

/** A place near a point, or one found by its name. */
export class MapAroundDatum extends record({
  parent: placeText,
  address: placeText,
  distance: placeText, // metres
  pcode: placeText,
  adcode: placeText,
  pname: placeText, // province
  cityname: placeText,
  type: placeText,
  typecode: placeText,
  adname: placeText, // district
  citycode: placeText,
  name: placeText,
  location: required(text), // longitude, comma, latitude
  id: placeText,
}) {}

export class MapAroundModel extends record({ data: placesOf(() => MapAroundDatum) }) {}
