/*
 * Draws the page of posts around the user as layers in one clipped box: the map, a sign about
 * loading, the buttons with the cards, the list and the filter dialog. The layers read what they
 * show from one RecruitmentMapLogic, and taps and camera moves go back into its methods. As they
 * are mobx observers, a change there redraws the parts that read it. While the list is open the
 * buttons leave the page and no marker is drawn as selected, but loading and failure are still
 * told.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { isOnMap } from "@/actions/directions";
import { asset } from "@/assets";
import { binding, useBackHandler, useLogic } from "@/core/navigator_hooks";
import { Spinner } from "@/core/spinner";
import { MapView } from "@/platform/map/map_view";
import { CLEAR_FILTER, leftOutText } from "@/widgets/filter/left_out";
import { useFailure } from "@/widgets/no_data_widget";
import { AroundPostList } from "./around_post_list";
import { CardPager } from "./card_pager";
import { FilterDialog } from "./filter_dialog";
import { MapPill } from "./map_pill";
import { PostMarker } from "./post_marker";
import { NONE_NEAR, RecruitmentMapLogic, TO_TOWN } from "./recruitment_map_logic";
import { stepAside } from "./sight";

/** The posts around the user, on a map and as a list. */
export const RecruitmentMapPage = observer(() => {
  const logic = useLogic(RecruitmentMapLogic);
  useBackHandler(logic.closePanel);
  // The arrow hands React whatever onShown returns, so that must be nothing or a function that
  // cleans up.
  useEffect(() => logic.onShown(), [logic]); // also each time when its tab is opened again
  return (
    <div className="relative isolate h-full overflow-hidden bg-[#F4F2EE]">
      {logic.isOpen && <PostMap />}
      <LoadSign />
      {!logic.isShowList && <Controls />}
      <AroundPostList logic={logic} />
      <FilterDialog logic={logic.filter} />
    </div>
  );
});

/**
 * Turns the posts into markers and passes camera moves back to the logic. The posts are copied
 * before reverse, which works in place and would otherwise turn round the logic's own array. With
 * a selected post on the map, stepAside moves other logos off its label: one at the very same spot
 * has 46 pixels to go down against 84 up, so it goes down by 46.
 */
const PostMap = observer(() => {
  const logic = useLogic(RecruitmentMapLogic);
  const { camera } = logic;
  const selected = logic.isShowList ? null : logic.selectPost; // its label would stand out from under the list
  // Of several companies at one address the first stands in front.
  const markers = [...logic.markers].reverse().map((post) => ({
    id: post.id ?? 0,
    position: post,
    element: (
      <PostMarker
        post={post}
        isSelected={post === selected}
        aside={selected && isOnMap(selected) ? stepAside(post, selected, camera.zoom) : 0}
      />
    ),
    isRaised: post === selected,
    onTap: () => logic.onTapMarker(post.id),
  }));
  return (
    <MapView
      camera={camera}
      markers={markers}
      ownPosition={logic.ownPosition}
      onMoveStart={logic.onMoveStart}
      onCameraSettled={logic.onCameraSettled}
    />
  );
});

/** Below the filter: that posts are on their way, or another try after a failure; and a way to those elsewhere, unless the list is open. */
const LoadSign = observer(() => {
  const logic = useLogic(RecruitmentMapLogic);
  const { posts } = logic;
  // An empty leftOut counts as well, so it is compared with null and not tested for truth.
  const hasWay = (posts.leftOut !== null || logic.needsWayBack) && !logic.isShowList;
  // Past this line one sign wins over the next: loading, failure, the way to the town, the
  // clearing of the filter. A new try after a failure thus shows the spinner in place of the old
  // message.
  if (!posts.isRefreshing && posts.state !== "failed" && !hasWay) return null;
  return (
    <div className="pointer-events-none absolute inset-x-0 top-110 flex justify-center pt-[env(safe-area-inset-top,0px)]">
      {posts.isRefreshing ? (
        <span className="animate-late rounded-full bg-white p-7 shadow-md">
          <Spinner className="size-20 text-brand" />
        </span>
      ) : posts.state === "failed" ? (
        <Failure message={posts.message} onRetry={logic.getPostList} onAsked={logic.askWhere} />
      ) : logic.needsWayBack ? (
        <MapPill onTap={logic.goToTown}>
          {NONE_NEAR}，<span className="text-brand">{TO_TOWN}</span>
        </MapPill>
      ) : (
        <MapPill onTap={logic.filter.clear}>
          {leftOutText(posts.leftOut ?? "")}，<span className="text-brand">{CLEAR_FILTER}</span>
        </MapPill>
      )}
    </div>
  );
});

/**
 * useFailure is a hook and may not be called in just one branch of LoadSign, so the message has a
 * component of its own, mounted while the failure is shown.
 */
function Failure({ message, onRetry, onAsked }: { message: string; onRetry: () => void; onAsked: () => void }) {
  const retry = () => {
    // A tap runs both, in this order; useFailure is given the bare onRetry, without onAsked.
    onAsked();
    onRetry();
  };
  return <MapPill onTap={retry}>{useFailure(message, onRetry)}，点击重试</MapPill>;
}

/** The buttons stand on the cards, and sink with them. */
const Controls = observer(() => {
  // Without a card the column is moved down and not unmounted, so the change can glide and the
  // pager stays mounted. The column lets touches through to the map, and each button has to switch
  // them on again for itself.
  const logic = useLogic(RecruitmentMapLogic);
  return (
    <div
      className={`pointer-events-none absolute inset-x-0 bottom-20 flex flex-col items-end transition-transform duration-250 ease-out ${logic.isShowCard ? "" : "translate-y-200"}`}
    >
      <button
        type="button"
        aria-label="定位"
        className="pointer-events-auto relative mr-10 mb-13 size-33 rounded-full shadow-md before:absolute before:-inset-8"
        onClick={logic.setLocation.run}
      >
        {logic.setLocation.pending ? (
          <span className="flex size-full items-center justify-center rounded-full bg-white">
            <Spinner className="size-18 text-brand" />
          </span>
        ) : (
          <img src={asset("assets/images/icon_map_location.svg")} alt="" className="size-full" />
        )}
      </button>
      <MapPill className="mr-10 mb-13" onTap={logic.showBottomDialog}>
        <img src={asset("assets/images/icon_map_list.png")} alt="" className="h-13 w-16" />
        查看列表
      </MapPill>
      <CardPager
        posts={logic.posts.rows}
        selectedId={logic.selectedId}
        isShown={logic.isShowCard}
        onShown={logic.onCardShown}
        onCollect={logic.onTapCollect.run}
      />
    </div>
  );
});

export const RecruitmentMapBinding = binding(RecruitmentMapPage, RecruitmentMapLogic);
