/*
 * Finds places around a point or by a key within an adcode, and reads both replies as lists.
 */
import { MapAroundDatum } from "@/model/map_around_model";
import { MapSearchModel } from "@/model/map_search_model_list";
import { get, readList } from "../operation";

/**
 * Without "as const" the guard would widen to string and no longer name one particular guard.
 */
const ifAny = { guard: "or default" } as const;

/** Places on the map. */
export const PlaceApi = {
  /** The radius is in metres. */
  getPlacesAround: (latitude: number, longitude: number, radius: number) =>
    get("/job/map/around", { location: `${latitude},${longitude}`, radius }, readList(MapAroundDatum, ifAny)),
  searchPlaces: (key: string, adcode: number) =>
    get("/job/map/search", { key, adcode, page: 1 }, readList(MapSearchModel, ifAny)),
};
