import { type Kind, record, required, sometimes, text } from "@/core/record";

/** The map service sends an empty list for a text that it lacks. */
export const placeText: Kind<string | null> = {
  read: (json) => (typeof json === "string" ? json : null),
  write: (value) => value,
};

/** A place near a point, or one found by its name. */
export class MapAroundDatum extends record({
  parent: placeText,
  address: placeText,
  distance: placeText, // metres
  pcode: sometimes(placeText),
  adcode: placeText,
  pname: placeText, // province
  cityname: placeText,
  type: placeText,
  typecode: placeText,
  adname: placeText, // district
  citycode: sometimes(placeText),
  name: placeText,
  location: required(text, ""), // longitude, comma, latitude
  id: placeText,
}) {}
