import { type UIEvent, useLayoutEffect, useRef } from "react";
import type { PostInfoModel } from "@/model/post_info_model";
import { PostItemWidget } from "./post_item_widget";

interface Props {
  posts: readonly PostInfoModel[];
  selectedId: number | null;
  isShown: boolean;
  /** A card has come to the middle. */
  onShown: (id: number | null) => void;
  onCollect: (post: PostInfoModel) => void;
}

/** How near to the middle a card counts as there, as a share of its width: the map need not wait for the last pixel. */
const NEARLY = 0.04;
/** Cards farther from the shown one than this are still to be drawn. */
const AHEAD = 2;

/** The posts' cards side by side, one at a time. */
export function CardPager({ posts, selectedId, isShown, onShown, onCollect }: Props) {
  const pager = useRef<HTMLDivElement>(null);
  const selected = posts.findIndex(({ id }) => id === selectedId);

  // A card that the thumb has brought is there already.
  useLayoutEffect(() => {
    const { scrollLeft = 0, clientWidth = 1 } = pager.current ?? {};
    if (selected >= 0 && Math.abs(scrollLeft / clientWidth - selected) > 0.5)
      pager.current?.scrollTo({ left: selected * clientWidth, behavior: "instant" });
  }, [selected]);

  const follow = ({ currentTarget }: UIEvent<HTMLElement>) => {
    const page = currentTarget.scrollLeft / currentTarget.clientWidth;
    const post = posts[Math.round(page)];
    if (isShown && post && Math.abs(page - Math.round(page)) < NEARLY) onShown(post.id);
  };
  return (
    <div
      ref={pager}
      inert={!isShown}
      className={`pointer-events-auto flex h-200 w-full snap-x snap-mandatory scrolls-x transition-opacity duration-250 ${isShown ? "" : "opacity-0"}`}
      onScroll={follow}
    >
      {posts.map((post, at) => (
        <div key={post.id} className="w-full shrink-0 snap-center snap-always px-18">
          {selected >= 0 && Math.abs(at - selected) <= AHEAD && (
            <div className="overflow-hidden rounded-7 bg-white shadow-md">
              <PostItemWidget post={post} showButtons onCollect={() => onCollect(post)} />
            </div>
          )}
        </div>
      ))}
    </div>
  );
}
