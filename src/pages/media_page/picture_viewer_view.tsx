/*
 * Shows a row of pictures in a strip as wide as the page and leaves the touches to a Gallery,
 * which works on the two DOM elements directly and reports the current picture through setIndex.
 * That index comes back into the render, where it sets the label and decides which pictures are
 * mounted: the current one and its direct neighbours.
 */
import { useEffect, useRef, useState } from "react";
import type { PageOf } from "@/core/layer";
import { binding, useLayer } from "@/core/navigator_hooks";
import { Spinner } from "@/core/spinner";
import { useLoading } from "@/widgets/use_loading";
import { Gallery } from "./gallery";
import { MediaFrame } from "./media_frame";

/** Pictures to swipe through and enlarge. */
export function PictureViewerPage() {
  const layer = useLayer<PageOf<"/PictureViewerPage">>();
  const [urls] = useState(() => layer.args.urls);
  // An index past the end falls back to the last picture: 5 with three urls gives 2. Without urls
  // it is -1, which the effect below never hands to a Gallery.
  const [start] = useState(() => Math.min(layer.args.index, urls.length - 1));
  const [index, setIndex] = useState(start);
  const frame = useRef<HTMLDivElement>(null);
  const strip = useRef<HTMLDivElement>(null);
  const gallery = useRef<Gallery>(null);

  useEffect(() => {
    if (urls.length === 0) return;
    // The Gallery is made once and kept in the ref; a later run of the effect only attaches it
    // again. What attach() returns serves as the effect's cleanup.
    gallery.current ??= new Gallery(frame.current!, strip.current!, start, setIndex);
    return gallery.current.attach();
  }, [urls, start]);

  return (
    <MediaFrame title="图片">
      <div
        ref={frame}
        role="group"
        aria-label={`第${index + 1}张，共${urls.length}张`}
        className="h-full takes-touches overflow-hidden"
      >
        <div ref={strip} className="flex h-full gap-[50px]">
          {urls.map((url, at) => (
            <div key={at} className="h-full w-full shrink-0">
              <div className="flex h-full items-center justify-center">
                {Math.abs(at - index) <= 1 && <Picture url={url} />}
              </div>
            </div>
          ))}
        </div>
      </div>
    </MediaFrame>
  );
}

/**
 * The image stays in the tree while loading or failed, merely transparent, because its own events
 * have to move the state on.
 */
function Picture({ url }: { url: string }) {
  const { state, img } = useLoading(url);
  return (
    <>
      {state === "loading" && <Spinner className="absolute size-30 text-white/80" />}
      {state === "failed" && <p className="absolute text-13 text-white/60">图片加载失败</p>}
      <img
        {...img}
        alt="图片"
        draggable={false}
        className={`size-full object-contain transition-opacity duration-200 ${state === "ready" ? "" : "opacity-0"}`}
      />
    </>
  );
}

export const PictureViewerBinding = { ...binding(PictureViewerPage), ground: "black" };
