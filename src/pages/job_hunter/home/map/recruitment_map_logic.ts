import { makeAutoObservable, observableRef, reaction } from "mobx";
import { isOnMap } from "@/actions/directions";
import { isElsewhere } from "@/actions/distance";
import { EventBusController, UpdatePostDetailActionEvent } from "@/common/event_model";
import { AMapService, LocationRefused, PLACE_UNKNOWN } from "@/controller/amap_service";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import type { Layer, Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { PagedList, type PageReply } from "@/core/paged_list";
import { Task } from "@/core/task";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { PostInfoModel } from "@/model/post_info_model";
import { HomeListRequest } from "@/model/request_model/home_list_request";
import { granted } from "@/net/api_response";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { PostApi } from "@/net/apis/post_api";
import { listPageOf } from "@/net/list_reply";
import { device } from "@/platform/device/device";
import type { MapCamera, MapPosition } from "@/platform/map/map_view";
import { CollectType } from "@/shared/codes";
import { followAvoided, followPosts } from "@/widgets/posts/follow_posts";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { FilterDialogLogic } from "./filter_dialog_logic";
import { cameraAround, isInReach, isInSight, isLabelInSight } from "./sight";

/** Where there are more than are shown, a few of each company are: nobody hides all others. So many are then looked through at a time. */
const [MOST_SHOWN, MOST_OF_ONE, MANY] = [20, 5, 100];
const FIRST_ZOOM = 17;
/** Longer than this nobody waits for streets, whatever becomes of the posts. */
const PATIENCE = 1500;
export const NONE_NEAR = "周边暂无职位";
export const TO_TOWN = `去看${EnvConfig.current.defaultDistrict.name}`;

function fewOfEach(posts: readonly PostInfoModel[]): PostInfoModel[] {
  const shown = new Map<number | null, number>();
  return posts.filter(({ corporationId }) => {
    const nth = (shown.get(corporationId) ?? 0) + 1;
    shown.set(corporationId, nth);
    return nth <= MOST_OF_ONE;
  });
}

/**
 * The posts around the user. Markers, cards and the camera all follow from three things: the posts, the id of the one
 * that is selected, and where the map looks.
 */
export class RecruitmentMapLogic implements Logic {
  page!: Layer;
  readonly posts = new PagedList<PostInfoModel>(
    () => this.load(),
    (post) => post.id,
  );
  selectedId: number | null = null;
  /** Where the map looks; it opens there once the first posts have told how much is to be seen. */
  camera: MapCamera;
  isOpen = false;

  private areCardsWanted = false;
  isShowList = false;
  /** The user has moved the map by hand, and looks around there. */
  private isHeld = false;
  /** From another city the user has gone back to the town. */
  private isInTown = false;
  /** Around this place the posts were asked for; null if nobody knew where the user was. */
  private askedFrom: MapPosition | null = null;
  /** The blue dot is wanted. */
  isShowLocation = false;
  readonly filter = new FilterDialogLogic(() => this.getPostList());

  constructor() {
    this.camera = { ...this.here, zoom: FIRST_ZOOM };
    makeAutoObservable<this, "askedFrom">(
      this,
      { page: false, camera: observableRef, askedFrom: observableRef },
      { autoBind: true },
    );
  }

  onInit() {
    this.page.whileOpen(
      followPosts(this.posts),
      followAvoided(() => void this.posts.refreshSilently()),
      reaction(() => find(ResumeController).jobExpectationList, this.filter.follow, { fireImmediately: true }),
      reaction(
        () => this.posts.message,
        (message) => message && message !== PLACE_UNKNOWN && VelmoraToast.show(message),
      ),
      reaction(
        () => this.posts.state === "empty" && this.posts.leftOut === null && !this.needsWayBack,
        (isEmpty) => isEmpty && VelmoraToast.show(NONE_NEAR),
      ),
      device.onInSight(this.letGo),
      reaction(
        () => this.isLeftBehind && !this.isInUse,
        (isFree) => isFree && void this.follow(),
      ),
    );
    const late = setTimeout(this.open, PATIENCE);
    this.page.whileOpen(() => clearTimeout(late));
  }

  private open() {
    this.isOpen = true;
  }

  /** The map has come to sight, for the first time or again. */
  onShown() {
    this.letGo();
    void find(ResumeController).getJobExpectationList();
  }

  private letGo() {
    this.isHeld = false;
  }

  /** The phone has found out where it is, or the user has moved on. */
  private get isLeftBehind(): boolean {
    return !!find(ProfileController).location && isElsewhere(this.middle, this.askedFrom);
  }

  /** Nothing moves under a finger. */
  private get isInUse(): boolean {
    return this.posts.rows.length > 0 && (this.isHeld || this.isShowCard || this.isShowList);
  }

  /** Another place has other posts; the map goes there with them, unless it looks elsewhere. */
  private async follow() {
    const isAround = !this.askedFrom || isInSight(this.camera, this.askedFrom);
    const isAsked = this.posts.state !== "idle";
    if (isAsked) await this.posts.refresh();
    if (isAround) this.camera = { ...this.middle, zoom: FIRST_ZOOM };
    this.bringIntoSight();
    if (isAsked) this.open();
  }

  /** What lies open over the map goes before the page does, the topmost first; true when something did. */
  closePanel(): boolean {
    const isFilterOpen = this.filter.openPanel !== null;
    const isOpen = isFilterOpen || this.isShowList;
    if (isFilterOpen) this.filter.hideAllDialog();
    else this.hideBottomDialog();
    return isOpen;
  }

  /** Where the user is, as far as the phone has told. */
  private get here(): MapPosition {
    const { latitude, longitude } = find(ProfileController).location ?? {};
    return latitude && longitude ? { latitude, longitude } : EnvConfig.current.defaultPlace;
  }

  /** In another city, from where no map shows the town. */
  private get isFarOff(): boolean {
    return !isInReach(this.here, EnvConfig.current.defaultPlace);
  }

  /** Around here posts are looked for. A distance that is chosen counts from the user. */
  private get middle(): MapPosition {
    const isThere = this.isInTown && this.isFarOff && !this.filter.distance?.code;
    return isThere ? EnvConfig.current.defaultPlace : this.here;
  }

  /** There is nothing around a user who is in another city. */
  get needsWayBack(): boolean {
    const { state, isRefreshing, leftOut } = this.posts;
    const isKnown = (state === "ready" || state === "empty") && !isRefreshing && leftOut === null;
    return isKnown && this.isFarOff && !this.isInTown && !this.markers.some((marker) => isInReach(this.here, marker));
  }

  get ownPosition(): MapPosition | null {
    return this.isShowLocation && find(ProfileController).location ? this.here : null;
  }

  get selectPost(): PostInfoModel | null {
    return this.posts.rows.find(({ id }) => id === this.selectedId) ?? null;
  }

  /** From a tap on a marker until the map is moved by hand. */
  get isShowCard(): boolean {
    return this.areCardsWanted && this.selectPost !== null;
  }

  /** The posts that have a place on the map: of several at one address of a company the selected one, or the first. */
  get markers(): (PostInfoModel & MapPosition)[] {
    const shown = new Map<string, PostInfoModel & MapPosition>();
    for (const post of this.posts.rows.filter(isOnMap)) {
      const address = `${post.corporationId} ${post.latitude} ${post.longitude}`;
      if (!shown.has(address) || post.id === this.selectedId) shown.set(address, post);
    }
    return [...shown.values()];
  }

  /** For a new filter or place: nothing of the earlier posts stays. */
  async getPostList() {
    this.letGo();
    this.selectedId = null;
    await this.posts.restart();
    if (this.posts.isRefreshing) return; // overtaken
    this.bringIntoSight();
    this.open();
  }

  /** Posts that all lie beyond the edges would be as good as none. */
  private bringIntoSight() {
    const { markers } = this;
    if (markers.length === 0 || markers.some((marker) => isInSight(this.camera, marker))) return;
    const camera = cameraAround(this.middle, markers);
    if (markers.some((marker) => isInSight(camera, marker))) this.camera = camera;
    else if (!this.needsWayBack) VelmoraToast.show(NONE_NEAR);
  }

  /** A distance is chosen, and nobody knows from where. */
  private get lacksPlace(): boolean {
    return !!this.filter.distance?.code && !find(ProfileController).location;
  }

  private async load(): Promise<PageReply<PostInfoModel>> {
    if (this.lacksPlace && !(await find(AMapService).lastKnown())) return { failed: PLACE_UNKNOWN };
    this.askedFrom = find(ProfileController).location && this.middle;
    const wishes = { ...this.filter.wishes, ...this.askedFrom };
    const nearest = (pageNum: number, pageSize: number) =>
      listPageOf(
        PostApi.getListByHome(
          new HomeListRequest({ ...wishes, nearBy: true, latest: false, red: false, search: false, pageNum, pageSize }),
        ),
      );
    const first = await nearest(1, MOST_SHOWN);
    if ("failed" in first || first.last) return first;
    let rows = fewOfEach(first.rows);
    let all: readonly PostInfoModel[] = [];
    for (let pageNum = 1, isLast = false; rows.length < MOST_SHOWN && !isLast; pageNum++) {
      const more = await nearest(pageNum, MANY);
      if ("failed" in more) return more;
      all = [...all, ...more.rows];
      rows = fewOfEach(all).slice(0, MOST_SHOWN);
      isLast = more.last;
    }
    return { ...first, rows, last: true };
  }

  onTapMarker(id: number | null) {
    this.hideBottomDialog(); // its card comes instead
    this.selectedId = id;
    this.areCardsWanted = true;
    const post = this.selectPost;
    if (post && isOnMap(post) && !isLabelInSight(this.camera, post)) this.lookAt(post);
  }

  /** A card has come to rest in the middle: the map goes to its post. */
  onCardShown(id: number | null) {
    if (id === this.selectedId) return;
    this.selectedId = id;
    const post = this.selectPost;
    if (post && isOnMap(post)) this.lookAt(post);
  }

  private lookAt({ latitude, longitude }: MapPosition) {
    this.camera = { latitude, longitude, zoom: this.camera.zoom };
  }

  /** The user moves the map by hand. */
  onMoveStart() {
    this.isHeld = true;
    this.areCardsWanted = false;
  }

  onCameraSettled(camera: MapCamera) {
    this.camera = camera;
  }

  /** To where the user is, and what is near there now. */
  readonly setLocation = new Task(async (ask) => {
    this.isShowLocation = true;
    this.isHeld = true; // until it has gone there by itself
    try {
      const fix = await ask(find(AMapService).requestLocation());
      if (fix) {
        this.isInTown = false;
        this.camera = cameraAround(this.here, this.markers);
      } else VelmoraDialog.sayRefused("location", "定位失败，请稍后再试");
    } catch (error) {
      if (!(error instanceof LocationRefused)) throw error; // who refuses has been told what for
    }
    if (this.lacksPlace) return; // the posts would ask for it once more
    await this.posts.refresh();
    this.letGo();
    this.bringIntoSight();
  });

  /** From another city. */
  async goToTown() {
    this.isInTown = true;
    this.camera = { ...this.middle, zoom: FIRST_ZOOM };
    await this.getPostList();
  }

  /** Who has refused to tell where they are, and tries again, reads what that means. */
  askWhere() {
    if (this.lacksPlace) find(AMapService).wanted();
  }

  readonly onTapCollect = new Task(async (ask, post: PostInfoModel) => {
    const status = post.collected === 1 ? 0 : 1;
    await ask(granted(CorrelationApi.saveCollected(status, CollectType.post, { positionId: post.postId ?? 0 })));
    EventBusController.eventBus.fire(new UpdatePostDetailActionEvent(post.id ?? 0, { collected: status }, post));
  });

  showBottomDialog() {
    this.isShowList = true;
  }

  hideBottomDialog() {
    this.isShowList = false;
  }
}
