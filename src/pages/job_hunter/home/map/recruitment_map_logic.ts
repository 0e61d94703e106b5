import { makeAutoObservable, observableRef, reaction, when } from "mobx";
import { isOnMap } from "@/actions/directions";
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
import type { MapCamera, MapPosition } from "@/platform/map/map_view";
import { CollectType } from "@/shared/codes";
import { followAvoided, followPosts } from "@/widgets/posts/follow_posts";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { FilterDialogLogic } from "./filter_dialog_logic";
import { cameraAround, isInSight, isLabelInSight } from "./sight";

/** Where there are more than are shown, a few of each company are: nobody hides all others. So many are then looked through at a time. */
const [MOST_SHOWN, MOST_OF_ONE, MANY] = [20, 5, 100];
const FIRST_ZOOM = 17;
/** Longer than this nobody waits for streets, whatever becomes of the posts. */
const PATIENCE = 1500;
const NONE_NEAR = "周边暂无职位";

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
  /** The blue dot is wanted. */
  isShowLocation = false;
  readonly filter = new FilterDialogLogic(() => this.getPostList());

  constructor() {
    this.camera = { ...this.here, zoom: FIRST_ZOOM };
    makeAutoObservable(this, { page: false, camera: observableRef }, { autoBind: true });
  }

  onInit() {
    const profile = find(ProfileController);
    this.page.whileOpen(
      followPosts(this.posts),
      followAvoided(() => void this.posts.refreshSilently()),
      reaction(() => find(ResumeController).jobExpectationList, this.filter.follow, { fireImmediately: true }),
      reaction(
        () => this.posts.message,
        (message) => message && message !== PLACE_UNKNOWN && VelmoraToast.show(message),
      ),
      reaction(
        () => this.posts.state === "empty" && this.posts.leftOut === null,
        (isEmpty) => isEmpty && VelmoraToast.show(NONE_NEAR),
      ),
    );
    const late = setTimeout(this.open, PATIENCE);
    this.page.whileOpen(() => clearTimeout(late));
    // The first fix can take longer than the way to the map.
    if (!profile.location) this.page.whileOpen(when(() => profile.location !== null, this.onFirstFix));
  }

  private open() {
    this.isOpen = true;
  }

  /** The map has come to sight, for the first time or again. */
  onShown() {
    void find(ResumeController).getJobExpectationList();
  }

  /** Another place has other posts; the map goes there with them. */
  private async onFirstFix() {
    const isAsked = this.posts.state !== "idle";
    if (isAsked) await this.posts.restart();
    this.camera = { ...this.here, zoom: FIRST_ZOOM };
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
    const camera = cameraAround(this.here, markers);
    if (markers.some((marker) => isInSight(camera, marker))) this.camera = camera;
    else VelmoraToast.show(NONE_NEAR);
  }

  /** A distance is chosen, and nobody knows from where. */
  private get lacksPlace(): boolean {
    return !!this.filter.distance?.code && !find(ProfileController).location;
  }

  private async load(): Promise<PageReply<PostInfoModel>> {
    if (this.lacksPlace && !(await find(AMapService).lastKnown())) return { failed: PLACE_UNKNOWN };
    const { latitude, longitude } = find(ProfileController).location ?? {};
    const wishes = { ...this.filter.wishes, latitude, longitude };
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
    this.areCardsWanted = false;
  }

  onCameraSettled(camera: MapCamera) {
    this.camera = camera;
  }

  /** To where the user is, and what is near there now. */
  readonly setLocation = new Task(async (ask) => {
    this.isShowLocation = true;
    try {
      const fix = await ask(find(AMapService).requestLocation());
      if (fix) this.camera = cameraAround(this.here, this.markers);
      else VelmoraToast.show("定位失败，请稍后再试");
    } catch (error) {
      if (!(error instanceof LocationRefused)) throw error; // who refuses has been told what for
    }
    if (this.lacksPlace) return; // the posts would ask for it once more
    await this.posts.refresh();
    this.bringIntoSight();
  });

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
