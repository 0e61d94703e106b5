import { makeAutoObservable, observableRef, reaction, when } from "mobx";
import { isOnMap } from "@/actions/directions";
import { AMapService, isRough, LocationRefused, PLACE_ROUGH, PLACE_UNKNOWN } from "@/controller/amap_service";
import { ProfileController } from "@/controller/profile_controller";
import { Latest } from "@/core/latest";
import { Layer } from "@/core/layer";
import { find } from "@/core/navigator";
import { PagedList, type PageReply } from "@/core/paged_list";
import { Task } from "@/core/task";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { AMapLocationModel } from "@/model/amap_location_model";
import { MapAroundDatum } from "@/model/map_around_model";
import type { MapSearchModel } from "@/model/map_search_model_list";
import { CompanyApi } from "@/net/apis/company_api";
import { PlaceApi } from "@/net/apis/place_api";
import { wholeList } from "@/net/list_reply";
import type { MapCamera, MapPosition } from "@/platform/map/map_view";
import { VelmoraDialog } from "../velmora_dialog";
import { VelmoraToast } from "../velmora_toast";

const PLACE_ZOOM = 18;
/** From where a place is looked for by dragging the map. */
const TOWN_ZOOM = 14;
const MAX_LENGTH = 20;
/** In degrees, some 50 metres: GPS positions of a phone at rest differ by so much. */
const SAME_FIX = 0.0005;

interface PlaceOptions {
  /** In metres around the pin: the next radius is tried when nothing was found. */
  radii?: readonly number[];
  /** Debounce, in milliseconds. */
  debounce?: { map: number; typing: number };
  /** Called with a chosen search result; then nothing is loaded near the pin. A street is selected here all the same. */
  onPicked?: (result: MapSearchModel) => void;
}

/** For a place of work. */
export const forWork: PlaceOptions = { radii: [1000], debounce: { map: 1000, typing: 500 } };

export interface KnownAddress {
  mapDetails: string | null;
  lat: string | null;
  lon: string | null;
}

const OVERTAKEN = { failed: "" };

/** The state of a `PlacePicker`: a map with a pin in the middle, the places near it to choose from, and a search by name. */
export class PlaceChoice {
  camera: MapCamera = { ...EnvConfig.current.defaultPlace, zoom: TOWN_ZOOM };
  readonly nearby = new PagedList<MapAroundDatum>(
    () => this.loadNearby(),
    (place) => place.id ?? place,
  );
  /** Where the phone is, once it has been asked. */
  here: MapPosition | null = null;
  /** Null while the places near the pin are loading. */
  selected: MapAroundDatum | null = null;
  /** The name of the place that the user has chosen last. */
  private chosen: string | null = null;
  /** Somebody has said where the pin belongs; until then no place near it is selected by itself. */
  private isAimed = false;
  /** Where the user has put the pin: a street in which that may lie leaves it there. */
  private pin: MapPosition | null = null;
  /** The user has moved the pin, or chosen something. */
  isTouched = false;

  isSearching = false;
  text = "";
  readonly results = new PagedList<MapSearchModel>(
    () => this.loadResults(),
    (place) => place.id ?? place,
  );

  private readonly moves = new Latest();
  private readonly words = new Latest();
  /** Before the next search near the pin. */
  private debounce = 0;

  constructor(private readonly options: PlaceOptions = {}) {
    makeAutoObservable<this, "options" | "chosen" | "pin" | "moves" | "words" | "debounce">(
      this,
      { camera: observableRef, options: false, chosen: false, pin: false, moves: false, words: false, debounce: false },
      { autoBind: true },
    );
    const ends = [this.nearby, this.results].map((list) => {
      // Without rows the list itself shows the error.
      const failure = () => (list.rows.length > 0 ? list.message : "");
      return reaction(failure, (message) => message && VelmoraToast.show(message));
    });
    Layer.making?.whileOpen(
      reaction(() => this.nearby.rows, this.onListed),
      () => this.moves.drop(),
      () => this.words.drop(),
      ...ends,
    );
  }

  /**
   * For work: starts at the address that was chosen before, or else at the company's newest. The phone may be at the recruiter's home:
   * only the button asks where it is.
   */
  openAt({ mapDetails, lat, lon }: KnownAddress) {
    this.chosen = mapDetails;
    const place = pointOf(`${lon},${lat}`);
    if (place) this.open(place);
    else void this.toNewestAddress.run();
  }

  private readonly toNewestAddress = new Task(async (ask) => {
    const reply = await ask(wholeList(CompanyApi.getSelfCompanyLocationList()));
    if (this.nearby.state !== "idle" || this.locate.pending) return; // the user was faster
    const addresses = "rows" in reply ? [...reply.rows] : [];
    const [newest] = addresses.sort((one, other) => (other.addrId ?? 0) - (one.addrId ?? 0));
    const place = pointOf(`${newest?.lon},${newest?.lat}`);
    if (place) this.setLocation(place);
    this.getPerimeter();
  });

  /** Starts at a place, or else where the phone is. */
  open(place: MapPosition | null = null) {
    const start = place ?? find(ProfileController).location;
    if (start && isOnMap(start)) this.moveTo(start);
    if (!place) void this.locate.run(SAME_FIX);
  }

  /** Goes to where the phone is now, unless the map is moved meanwhile. What lies nearer than `slack` is no other place. */
  readonly locate = new Task(async (ask, slack: number = 0) => {
    const { camera, selected } = this;
    this.selected = null; // whoever is done before the phone has answered means the place that it will tell
    let fix: AMapLocationModel | null = null;
    try {
      fix = await ask(find(AMapService).requestLocation());
      if (!fix) VelmoraDialog.sayRefused("location", PLACE_UNKNOWN);
      else if (isRough(fix)) VelmoraToast.show(PLACE_ROUGH); // its pin would be off by as much
    } catch (error) {
      if (!(error instanceof LocationRefused)) throw error; // the search works without it
    }
    this.here = fix && isOnMap(fix) ? fix : null;
    const isStill = isNear(this.camera, camera);
    if (this.here && isStill && !isRough(fix)) {
      const isAsked = slack === 0;
      this.isTouched ||= isAsked;
      if (isAsked) this.pin = this.here;
      this.moveTo(this.here, slack);
    } else if (this.nearby.state === "idle") this.getPerimeter();
    else if (isStill) this.selected ??= selected;
  });

  private moveTo(place: MapPosition, slack = 0) {
    this.isAimed = true;
    if (this.nearby.state !== "idle" && isNear(this.camera, place, slack)) return;
    this.setLocation(place);
    this.getPerimeter();
  }

  /** Loads the places near the pin. */
  private getPerimeter(debounce = 0) {
    if (this.options.onPicked && this.nearby.state === "idle") return;
    this.selected = null;
    this.debounce = debounce;
    void this.nearby.refresh();
  }

  /** Moves the map, without loading what is near. */
  setLocation({ latitude, longitude }: MapPosition, zoom = PLACE_ZOOM) {
    this.camera = {
      latitude: Math.min(90, Math.max(-90, latitude)),
      longitude: longitude - 360 * Math.floor((longitude + 180) / 360),
      zoom,
    };
  }

  /** Loads the places there, if the user has moved the map. */
  onCameraSettled(camera: MapCamera) {
    const hasMoved = !isNear(this.camera, camera, 2 * pixelAt(camera.zoom)); // it stops on whole pixels
    this.camera = camera;
    if (!hasMoved) return;
    this.isAimed = this.isTouched = true;
    this.pin = camera;
    this.getPerimeter(this.options.debounce?.map);
  }

  /** The selected place stays, on top of the others; so does a chosen street, as long as the pin may stand in it. */
  private async loadNearby(): Promise<PageReply<MapAroundDatum>> {
    const { selected, camera, debounce } = this;
    const { radii = [500, 1000] } = this.options;
    this.debounce = 0;
    const around = (radius: number) => wholeList(PlaceApi.getPlacesAround(camera.latitude, camera.longitude, radius));
    const reply = await this.moves.of(async () => {
      const near = await around(radii[0]!);
      const isEnough = "failed" in near || near.rows.length > 0 || !!selected;
      return isEnough || !radii[1] ? near : around(radii[1]);
    }, debounce);
    if (!reply) return OVERTAKEN;
    if (this.selected !== selected) return { rows: this.nearby.rows, last: true }; // the user has chosen meanwhile
    if ("failed" in reply) return reply;
    const { rows } = reply;
    const street = rows.find(({ name, distance }) => name === this.chosen && distance === "0");
    if (street) return { rows: [street.with({ location: rows[0]!.location }), ...rows], last: true };
    if (!selected || rows[0]?.location === selected.location) return reply;
    return { rows: [selected, ...rows], last: true };
  }

  private onListed(places: readonly MapAroundDatum[]) {
    if (!this.selected || !places.includes(this.selected)) this.selected = (this.isAimed && places[0]) || null;
  }

  select(place: MapAroundDatum) {
    this.selected = place;
    this.chosen = place.name;
    const isPinOwn = this.isAimed;
    this.isAimed = this.isTouched = true;
    const { pin } = this;
    const point = pointOf(place.location);
    if (pin && isStreet(place) && place.distance === "0") this.stand(place, pin);
    else if (isStreet(place) && !isPinOwn) void this.toMiddleOf.run(place);
    else if (point && !isStreet(place)) this.setLocation(point);
    else if (point && !isNear(point, this.camera)) this.setLocation(point, TOWN_ZOOM);
  }

  /** Of a street, where nobody has set the pin yet: the one before may stand at another branch's door. */
  private readonly toMiddleOf = new Task(async (ask, street: MapAroundDatum) => {
    const reply = await ask(wholeList(PlaceApi.searchPlaces(street.name ?? "", EnvConfig.current.defaultCity.id)));
    const found = "rows" in reply ? reply.rows.find(({ name }) => name === street.name) : undefined;
    const middle = pointOf(found?.location);
    if (middle && this.selected === street) this.stand(street, middle, TOWN_ZOOM);
  });

  /** The pin says where in the selected street the place is. */
  private stand(street: MapAroundDatum, pin: MapPosition, zoom?: number) {
    const there = street.with({ location: `${pin.longitude},${pin.latitude}` });
    this.selected = there;
    this.nearby.update((row) => (row === street ? there : row));
    if (!isNear(pin, this.camera)) this.setLocation(pin, zoom);
  }

  /** No more than a street is known of the place: people are led to the pin. */
  get isPinAlone(): boolean {
    const place = this.selected ?? this.nearby.rows[0]; // while others are loading
    return !!place && isStreet(place);
  }

  /** The results stay when the keyboard closes. */
  onFocusChange(hasFocus: boolean) {
    this.isSearching = hasFocus || this.text !== "";
  }

  mapSearch(text: string) {
    this.text = [...text].slice(0, MAX_LENGTH).join("");
    if (this.text) void this.results.refresh();
    else {
      this.words.drop();
      this.results.clear();
    }
  }

  private async loadResults() {
    const { text } = this;
    const ask = () => wholeList(PlaceApi.searchPlaces(text, EnvConfig.current.defaultCity.id));
    return (await this.words.of(ask, this.options.debounce?.typing)) ?? OVERTAKEN;
  }

  /** True when a search was open. */
  endSearch(): boolean {
    const wasSearching = this.isSearching;
    this.mapSearch("");
    this.isSearching = false;
    return wasSearching;
  }

  /** Selects a search result; the places near it follow. */
  pick(result: MapSearchModel) {
    this.endSearch();
    const place = MapAroundDatum.fromJson(result.toJson());
    const { onPicked } = this.options;
    if (onPicked && !isStreet(place)) return onPicked(result);
    this.nearby.clear();
    Object.assign(this.nearby, { rows: [place], state: "ready" }); // until the others have been loaded
    this.pin = null;
    this.select(place);
    void this.nearby.refresh();
  }

  /** The selected place with its coordinates; waits until it has been loaded. Null, with a toast, when there is none. */
  async take(): Promise<(MapPosition & { place: MapAroundDatum }) | null> {
    await when(() => this.selected !== null || !(this.locate.pending || this.nearby.isRefreshing)); // still loading
    await when(() => !this.toMiddleOf.pending);
    const place = this.isSearching ? null : this.selected; // the search results cover it
    const point = pointOf(place?.location);
    if (place && point) return { place, ...point };
    VelmoraToast.show("请选择正确地址");
    return null;
  }
}

/** Whether a place is no more than a street: then the pin shows the door. */
const isStreet = ({ typecode }: MapAroundDatum) => !!typecode?.startsWith("19");

/** Places are written "longitude,latitude". */
export function pointOf(location: string | null | undefined): MapPosition | null {
  const [longitude, latitude] = (location ?? "").split(",").map(Number);
  return longitude && latitude ? { latitude, longitude } : null;
}

/** The width of a pixel, in degrees. */
const pixelAt = (zoom: number) => 360 / 256 / 2 ** zoom;

const isNear = (one: MapPosition, other: MapPosition, degrees = 2 * pixelAt(PLACE_ZOOM)) =>
  Math.abs(one.latitude - other.latitude) < degrees && Math.abs(one.longitude - other.longitude) < degrees;
