/*
 * Shows the posts held by the map's logic in a drawer that is open while isShowList is true. When
 * the drawer wants to close, it calls hideBottomDialog, so the logic's flag stays the one truth.
 * What is drawn follows logic.posts. An empty result gives a notice, with a button to the town if
 * needsWayBack is set, or an offer to clear the filter when leftOut names one; a failure offers a
 * retry. Rows are drawn whenever there are some, below the notes on what was left out or not
 * found.
 */
import { Drawer } from "@base-ui/react/drawer";
import { observer } from "mobx-react-lite";
import { Fragment, useState } from "react";
import { asset } from "@/assets";
import { LeftOut, NoneLeft, NotFound } from "@/widgets/filter/left_out";
import { FailedList, ListNotice } from "@/widgets/no_data_widget";
import { OtherWork } from "@/widgets/other_work";
import { MapPill } from "./map_pill";
import { PostItemWidget } from "./post_item_widget";
import { NONE_NEAR, type RecruitmentMapLogic, TO_TOWN } from "./recruitment_map_logic";

/** The posts of the map as a list, pulled up over it. The map above stays in use. */
export const AroundPostList = observer(({ logic }: { logic: RecruitmentMapLogic }) => {
  // The drawer is portalled into this component's own element, which keeps it within the map's
  // area and clips it there. That element does not exist during the first render, so it is held as
  // state: the ref sets it, this renders again, and only then is the drawer made. A plain ref
  // would not bring about the second render. The element and the viewport let pointer events
  // through, and the drawer is neither modal nor closed by a press outside, so the map stays
  // usable; the panel turns pointer events on again for itself.
  const [portal, setPortal] = useState<HTMLDivElement | null>(null);
  return (
    <div ref={setPortal} className="pointer-events-none absolute inset-0 overflow-hidden">
      {portal && (
        <Drawer.Root
          open={logic.isShowList}
          modal={false}
          disablePointerDismissal
          onOpenChange={(isOpen) => !isOpen && logic.hideBottomDialog()}
        >
          <Drawer.Portal container={portal}>
            <Drawer.Viewport className="pointer-events-none absolute inset-0 flex items-end">
              <Drawer.Popup className="flex h-3/5 w-full flex-col outline-none transition-transform duration-350 ease-[cubic-bezier(0.32,0.72,0,1)] [transform:translateY(var(--drawer-swipe-movement-y))] data-ending-style:[transform:translateY(100%)] data-starting-style:[transform:translateY(100%)] data-swiping:duration-0">
                <MapPill className="mr-10 mb-13 self-end" onTap={logic.hideBottomDialog}>
                  <img src={asset("assets/images/icon_map_show.png")} alt="" className="size-12" />
                  查看地图
                </MapPill>
                <div className="pointer-events-auto flex min-h-0 flex-1 flex-col rounded-t-24 bg-white/40 backdrop-blur-[15px]">
                  <div className="mx-auto my-8 h-6 w-44 shrink-0 rounded-4 bg-white" />
                  <Drawer.Title className="mb-5 px-25 text-16 font-medium">附近职位信息</Drawer.Title>
                  <div className="min-h-0 flex-1 scrolls-y px-18 pb-10">
                    {logic.posts.state === "empty" &&
                      (logic.posts.leftOut === null ? (
                        <ListNotice
                          title={NONE_NEAR}
                          button={logic.needsWayBack ? TO_TOWN : undefined}
                          onTap={logic.goToTown}
                        />
                      ) : (
                        <NoneLeft onClear={logic.filter.clear} />
                      ))}
                    {logic.posts.state === "failed" && (
                      <FailedList message={logic.posts.message} onRetry={logic.getPostList} onAsked={logic.askWhere} />
                    )}
                    {logic.posts.rows.length > 0 && logic.posts.leftOut && (
                      <div className="-mx-9">
                        <LeftOut name={logic.posts.leftOut} onClear={logic.filter.clear} />
                      </div>
                    )}
                    {logic.posts.rows.length > 0 && logic.posts.notFound && (
                      <div className="-mx-9">
                        <NotFound name={logic.posts.notFound} />
                      </div>
                    )}
                    {logic.posts.rows.map((post, at) => (
                      <Fragment key={post.id}>
                        <OtherWork list={logic.posts} at={at}>
                          以下还有相近职位
                        </OtherWork>
                        <div className="mt-10 overflow-hidden rounded-7 bg-white">
                          <PostItemWidget post={post} showButtons={false} />
                        </div>
                      </Fragment>
                    ))}
                  </div>
                </div>
              </Drawer.Popup>
            </Drawer.Viewport>
          </Drawer.Portal>
        </Drawer.Root>
      )}
    </div>
  );
});
