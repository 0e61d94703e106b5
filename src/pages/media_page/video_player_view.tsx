/*
 * Plays a video in a loop as long as its page is open and uncovered, with controls drawn over it.
 * The page keeps only the loading state; the place, the duration and whether it is paused live in
 * the video element. Controls reads them from there while rendering and renders again when the
 * element fires an event. User actions go straight to the element too, so the screen follows it
 * and never runs ahead of it.
 */
import { Slider } from "@base-ui/react/slider";
import { Pause, Play } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import type { PageOf } from "@/core/layer";
import { binding, useLayer } from "@/core/navigator_hooks";
import { Spinner } from "@/core/spinner";
import { videoFrame } from "@/widgets/velmora_image";
import { MediaFrame } from "./media_frame";

/** Plays one video, over and over. */
export const VideoPlayerPage = observer(() => {
  const layer = useLayer<PageOf<"/VideoPlayerPage">>();
  const url = layer.args.url;
  const video = useRef<HTMLVideoElement>(null);
  // Without a url no video element is rendered and no event could ever come, so the page starts as
  // failed, and without the button to try again.
  const [state, setState] = useState<"loading" | "ready" | "failed">(url ? "loading" : "failed");
  const { isOpen } = layer;

  // The effect ends when the page closes or is covered: a start that is still under way is called off with it.
  useEffect(() => {
    const player = video.current;
    // The ref is empty when there is no url.
    if (!isOpen || !player) return;
    play(player);
    // Pausing also rejects a play() that is still pending, and play() swallows that rejection.
    // When the page is uncovered, isOpen turns true and the video goes on.
    return () => player.pause();
  }, [isOpen]);

  const retry = () => {
    setState("loading");
    // load() resets the element and leaves it paused, so play() has to come after it.
    video.current!.load();
    play(video.current!);
  };
  return (
    <MediaFrame title="视频">
      {url && (
        <video
          ref={video}
          src={url}
          poster={videoFrame(url)}
          loop
          playsInline
          className="size-full object-contain"
          onLoadedMetadata={() => setState("ready")} // an iPhone that wants a tap first loads no more than that
          onError={() => setState("failed")}
        >
          <track kind="captions" />
        </video>
      )}
      {state === "ready" && video.current && <Controls video={video.current} />}
      {state !== "ready" && (
        <div className="absolute inset-0 flex items-center justify-center">
          {state === "loading" && <Spinner className="absolute size-36 text-brand" />}
          {state === "failed" && (
            <div className="absolute rounded-8 bg-black/60 px-20 py-14 text-center text-14">
              视频加载失败
              {url && (
                <button type="button" className="mt-8 block w-full text-[#FF7979]" onClick={retry}>
                  重新加载
                </button>
              )}
            </div>
          )}
        </div>
      )}
    </MediaFrame>
  );
});

/** A browser that wants a tap first leaves the play button. */
const play = (video: HTMLVideoElement) => void video.play().catch(() => {});

/**
 * Milliseconds.
 */
const HIDE_AFTER = 1000;

/**
 * Minutes are not split into hours: 75.9 gives "1:15" and 3600 gives "60:00".
 */
const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, "0")}`;

/**
 * The events after which something that Controls reads from the element may have changed. One left
 * out here would leave the screen stale until the next event.
 */
const CHANGES = ["play", "pause", "playing", "waiting", "timeupdate", "durationchange", "seeking"];

/** Play, pause and the place in the video. They go a second after the last touch, and stay while it stands still. */
function Controls({ video }: { video: HTMLVideoElement }) {
  // The count itself is never read; raising it only makes React render again, and the render reads
  // the element anew.
  const [, redraw] = useState(0);
  const [isShown, setShown] = useState(true);
  // Holds the time of the last pointer movement, only so that a new value restarts the effect with
  // the timer.
  const [touched, setTouched] = useState(0);
  const { paused, currentTime } = video;
  // The duration is NaN before the metadata is there and Infinity for an endless stream. Both
  // become 0, and the slider then gets 1 as its maximum, so that its range isn't empty.
  const duration = Number.isFinite(video.duration) ? video.duration : 0;
  // It is meant to play but has no data beyond the current frame. The spinner then takes the place
  // of the play button.
  const isWaiting = !paused && video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA;

  useEffect(() => {
    // One signal removes all the listeners at once.
    const ending = new AbortController();
    const follow = () => redraw((count) => count + 1);
    for (const change of CHANGES) video.addEventListener(change, follow, { signal: ending.signal });
    return () => ending.abort();
  }, [video]);

  // Every touch starts the second anew.
  useEffect(() => {
    // A paused video starts no timer, and pausing clears one that is running. Playing on starts a
    // full second again.
    if (paused || !isShown) return;
    const timer = setTimeout(() => setShown(false), HIDE_AFTER);
    return () => clearTimeout(timer);
  }, [paused, isShown, touched]);

  // While paused the controls are visible whatever isShown says.
  const isVisible = isShown || paused;
  return (
    <div className="absolute inset-0" onPointerMove={() => setTouched(performance.now())}>
      <button
        type="button"
        aria-label={isVisible ? "隐藏控制栏" : "显示控制栏"}
        className="absolute inset-0"
        onClick={() => setShown(!isShown)}
      />
      {isWaiting && <Spinner className="pointer-events-none absolute inset-0 m-auto size-36 text-white" />}
      <div
        className={`pointer-events-none absolute inset-0 transition-opacity duration-200 ${isVisible ? "" : "opacity-0"}`}
        inert={!isVisible}
      >
        {!isWaiting && (
          <button
            type="button"
            aria-label={paused ? "播放" : "暂停"}
            className="pointer-events-auto absolute inset-0 m-auto flex size-60 items-center justify-center rounded-full bg-black/45"
            onClick={() => (paused ? play(video) : video.pause())}
          >
            {paused ? <Play className="ml-3 size-28 fill-current" /> : <Pause className="size-28 fill-current" />}
          </button>
        )}
        <div className="pointer-events-auto absolute inset-x-0 bottom-0 flex items-center gap-12 bg-linear-to-t from-black/70 px-16 pt-20 pb-[calc(16*var(--spacing)+env(safe-area-inset-bottom,0px))] text-12 tabular-nums">
          {clock(currentTime)}
          <Slider.Root
            aria-label="播放进度"
            className="flex-1"
            value={Math.min(currentTime, duration)}
            max={duration || 1}
            step={0.1}
            onValueChange={(value) => {
              // The slider keeps no place of its own: the element seeks, fires "seeking", and the
              // redraw moves the thumb to the new currentTime.
              video.currentTime = value;
            }}
          >
            <Slider.Control className="flex h-32 touch-pinch-zoom items-center">
              <Slider.Track className="h-3 w-full rounded-full bg-white/35">
                <Slider.Indicator className="rounded-full bg-brand" />
                <Slider.Thumb getAriaValueText={(_, value) => clock(value)} className="size-12 rounded-full bg-white" />
              </Slider.Track>
            </Slider.Control>
          </Slider.Root>
          {clock(duration)}
        </div>
      </div>
    </div>
  );
}

export const VideoPlayerBinding = { ...binding(VideoPlayerPage), ground: "black" };
