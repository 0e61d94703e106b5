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
  /** The address that was chosen before is corrected here: its pin stays also in another street. Else that is another place. */
  isCorrecting?: boolean;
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
  /** Where somebody has put the pin; until then no place near it is selected by itself. */
  private aim: MapPosition | null = null;
  /** The address that was chosen before: its pin, and the street that is shown with it. */
  private former: { pin: MapPosition | null; street: string | null } | null = null;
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
    makeAutoObservable<this, "aim" | "former" | "options" | "chosen" | "moves" | "words" | "debounce">(
      this,
      {
        camera: observableRef,
        aim: observableRef,
        former: false,
        options: false,
        chosen: false,
        moves: false,
        words: false,
        debounce: false,
      },
      { autoBind: true },
    );
    const ends = [this.nearby, this.results].map((list) => {
      // Without rows the list itself shows the error.
      const failure = () => (list.rows.length > 0 ? list.message : "");
      return reaction(failure, (message) => message && VelmoraToast.show(message));
    });
    Layer.making?.whileOpen(
      reaction(() => this.nearby.rows, this.onListed),
      reaction(() => (this.isAsking ? null : this.selected), this.settle),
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
    if (place) this.former = { pin: this.aim, street: null };
    else void this.locate.run(SAME_FIX);
  }

  /** Goes to where the phone is now, unless the map is moved meanwhile. What lies nearer than `slack` is no other place. */
  readonly locate = new Task(async (ask, slack: number = 0) => {
    const { camera, chosen, selected } = this;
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
    const isThere = this.aim && this.here && isNear(this.camera, this.here, slack);
    if (this.here && isStill && !isThere && !isRough(fix)) {
      this.isTouched ||= slack === 0;
      if (this.chosen === chosen) this.selected = null; // else a street was named meanwhile
      this.moveTo(this.here);
    } else if (this.nearby.state === "idle") this.getPerimeter();
    else if (isStill) this.selected ??= selected;
  });

  private moveTo(place: MapPosition) {
    this.setLocation(place);
    this.aim = this.camera;
    this.getPerimeter();
  }

  /** Loads the places near the pin. */
  private getPerimeter(debounce = 0) {
    if (this.options.onPicked && this.nearby.state === "idle") return;
    this.debounce = debounce;
    void this.nearby.refresh();
  }

  /** Moves the map to what is known, without loading what is near. */
  setLocation({ latitude, longitude }: MapPosition) {
    this.aim = null;
    this.camera = {
      latitude: Math.min(90, Math.max(-90, latitude)),
      longitude: longitude - 360 * Math.floor((longitude + 180) / 360),
      zoom: PLACE_ZOOM,
    };
  }

  /** Loads the places there, if the user has moved the map. One that shows no streets tells nobody where to put the pin. */
  onCameraSettled(camera: MapCamera, hasStreets = true) {
    const hasMoved = !isNear(this.camera, camera, 2 * pixelAt(camera.zoom)); // it stops on whole pixels
    this.camera = camera;
    if (!hasMoved || !(hasStreets || (this.aim && !this.isVague))) return;
    this.aim = camera;
    this.isTouched = true;
    this.selected = null;
    this.getPerimeter(this.options.debounce?.map);
  }

  /** The selected place stays, on top of the others; so does a chosen street, as long as the pin may stand in it. */
  private async loadNearby(): Promise<PageReply<MapAroundDatum>> {
    const { selected, debounce } = this;
    const { latitude, longitude } = this.aim ?? this.camera;
    const { radii = [500, 1000] } = this.options;
    this.debounce = 0;
    const around = (radius: number) => wholeList(PlaceApi.getPlacesAround(latitude, longitude, radius));
    const reply = await this.moves.of(async () => {
      const near = await around(radii[0]!);
      const isEnough = "failed" in near || near.rows.length > 0 || !!selected;
      return isEnough || !radii[1] ? near : around(radii[1]);
    }, debounce);
    if (!reply) return OVERTAKEN;
    const now = this.selected;
    if (now !== selected && !isStreet(now)) return { rows: this.nearby.rows, last: true }; // the user has chosen meanwhile
    if ("failed" in reply) return reply;
    const { rows } = reply;
    const isKept = ({ name, distance }: MapAroundDatum) => distance === "0" && !!name && this.chosen?.startsWith(name);
    const street = rows.findLast((row) => (isStreet(now) ? row.id === now?.id : isKept(row)));
    if (street) return { rows: [street, ...rows], last: true };
    if (!now || rows[0]?.location === now.location) return reply;
    return { rows: [now, ...rows], last: true };
  }

  private onListed(places: readonly MapAroundDatum[]) {
    if (this.selected && places.includes(this.selected)) return;
    this.selected = ((this.aim || this.selected) && places[0]) || null;
    if (this.former) this.former.street ??= this.selected?.id ?? null;
  }

  select(place: MapAroundDatum) {
    this.selected = place;
    this.chosen = place.name;
    this.isTouched = true;
    const point = pointOf(place.location);
    if (point && !isStreet(place)) this.setLocation(point);
  }

  /** The phone or the server has yet to say where the pin is, and which streets it may stand in. */
  private get isAsking(): boolean {
    return this.locate.pending || this.nearby.isRefreshing;
  }

  /** Nobody has shown where the selected place is: the pin stands in the middle of a street, or still at the former address. */
  get isVague(): boolean {
    const point = pointOf(this.selected?.location);
    return this.isElsewhere || this.nearby.rows.some(({ middle }) => point && isNear(point, pointOf(middle)));
  }

  /** The pin was put for the former address, and another street is selected. */
  private get isElsewhere(): boolean {
    const { former, selected } = this;
    return !!former && former.pin === this.aim && isStreet(selected) && selected?.id !== former.street;
  }

  /** A selected street leaves the pin where somebody has put it, if that may lie there; else its middle is all that is known. */
  private settle(street: MapAroundDatum | null) {
    if (!street || !isStreet(street)) return;
    const isPinned = street.distance === "0" && (this.options.isCorrecting || !this.isElsewhere);
    const pin = isPinned ? this.aim : null;
    const point = pin ?? pointOf(street.middle ?? street.location);
    if (!point) return;
    const { latitude, longitude } = point;
    if (!isNear(point, this.camera)) this.camera = { latitude, longitude, zoom: pin ? PLACE_ZOOM : TOWN_ZOOM };
    if (isNear(point, pointOf(street.location))) return;
    const there = street.with({ location: `${longitude},${latitude}` });
    this.selected = there;
    this.nearby.update((row) => (row === street ? there : row));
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
    this.select(place);
    void this.nearby.refresh();
  }

  /** The selected place with its coordinates; waits until it has been loaded. Null, with a toast, when there is none. */
  async take(): Promise<(MapPosition & { place: MapAroundDatum }) | null> {
    await when(() => !this.isAsking || (!!this.selected && !isStreet(this.selected)));
    const place = this.isSearching ? null : this.selected; // the search results cover it
    const point = pointOf(place?.location);
    if (place && point) return { place, ...point };
    VelmoraToast.show("请选择正确地址");
    return null;
  }
}

/** Whether a place is no more than a street: then the pin shows the door. */
const isStreet = (place: MapAroundDatum | null) => !!place?.typecode?.startsWith("19");

/** Places are written "longitude,latitude". */
export function pointOf(location: string | null | undefined): MapPosition | null {
  const [longitude, latitude] = (location ?? "").split(",").map(Number);
  return longitude && latitude ? { latitude, longitude } : null;
}

/** The width of a pixel, in degrees. */
const pixelAt = (zoom: number) => 360 / 256 / 2 ** zoom;

const isNear = (one: MapPosition, other: MapPosition | null, degrees = 2 * pixelAt(PLACE_ZOOM)) =>
  !!other && Math.abs(one.latitude - other.latitude) < degrees && Math.abs(one.longitude - other.longitude) < degrees;
