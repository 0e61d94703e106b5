import { type Kind, type RecordReader, record, sometimes, text } from "@/core/record";

/** All of them, or an error: none is left out. */
export const everyPlace = <T extends { toJson(): unknown }>(type: RecordReader<T>): Kind<T[]> => ({
  read: (json) => (json as unknown[]).map((place) => type.fromJson(place)),
  write: (places) => places.map((place) => place.toJson()),
  blank: () => [],
});

/** A place near a point, or one found by its name. */
export class MapAroundDatum extends record({
  parent: text,
  address: text,
  distance: text, // metres
  pcode: sometimes(text),
  adcode: text,
  pname: text, // province
  cityname: text,
  type: text,
  typecode: text,
  adname: text, // district
  citycode: sometimes(text),
  name: text,
  location: text, // longitude, comma, latitude
  id: text,
}) {}

export class MapAroundModel extends record({ data: everyPlace(MapAroundDatum) }) {}
