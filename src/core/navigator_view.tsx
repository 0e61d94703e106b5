import { Dialog } from "@base-ui/react/dialog";
import { Drawer } from "@base-ui/react/drawer";
import { makeAutoObservable, observableRef, observe } from "mobx";
import { observer } from "mobx-react-lite";
import {
  Activity,
  createContext,
  createElement,
  type PointerEvent,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import type { Layer, LogicClass } from "./layer";
import type { Navigator } from "./navigator";

const LayerContext = createContext<Layer | null>(null);

/** The layer that the view stands in. */
export function useLayer(): Layer {
  const layer = useContext(LayerContext);
  if (!layer) throw new Error("This view stands in no layer");
  return layer;
}

/** The logic of the layer that the view stands in. */
export const useLogic = <T extends object>(type: LogicClass<T>): T => useLayer().use(type);

/** The places of a page: filling the screen, out of sight, and half way aside below the page that covers it. */
const HERE = "none";
const AWAY = "translateX(100%)";
const ASIDE = "translateX(-25%)";

/** What is to be seen of the stack: its layers, and those that are still on their way out. */
class Stage {
  shown: readonly Layer[] = [];
  /** Pages that have arrived and fill the screen: what lies below them is hidden. */
  private resting: readonly Layer[] = [];
  private readonly frames = new Map<Layer, HTMLElement>();

  constructor(readonly navigator: Navigator) {
    makeAutoObservable<this, "resting" | "frames">(this, {
      shown: observableRef,
      resting: observableRef,
      frames: false,
      navigator: false,
    });
    this.shown = navigator.layers;
  }

  follow() {
    this.take();
    return observe(this.navigator, "layers", () => this.take());
  }

  isHidden(layer: Layer): boolean {
    return this.resting.some((above) => above.id > layer.id);
  }

  /** A closed page goes by itself, unless another one is coming over it. */
  isLeaving(layer: Layer): boolean {
    return !layer.isOpen && !this.navigator.layers.some((above) => above.kind === "page" && above.id > layer.id);
  }

  /** Called when a layer is first drawn; returns what forgets it. */
  hold(layer: Layer, frame: HTMLElement) {
    this.frames.set(layer, frame);
    return () => void this.frames.delete(layer);
  }

  enter(layer: Layer) {
    const frame = this.frames.get(layer)!;
    if (!this.below(layer) || this.isHidden(layer)) {
      this.rest(layer);
    } else if (this.navigator.layers[0] === layer) {
      frame.animate({ opacity: [0, 1] }, timing(220)).onfinish = () => this.rest(layer);
    } else {
      frame.style.transform = AWAY;
      this.settle(layer);
    }
  }

  leave(layer: Layer) {
    this.lift(layer);
    const below = this.below(layer);
    if (below) slide(this.frames.get(below)!, HERE, () => this.rest(below));
    slide(this.frames.get(layer)!, AWAY, () => this.drop(layer));
  }

  /** Holds a page under the finger: 0 is its place, 1 out of sight. */
  drag(layer: Layer, share: number) {
    this.lift(layer);
    place(this.frames.get(layer)!, `translateX(${100 * share}%)`);
    const below = this.below(layer);
    if (below) place(this.frames.get(below)!, `translateX(${-25 * (1 - share)}%)`);
  }

  /** Slides a page to its place, over the one below. */
  settle(layer: Layer) {
    slide(this.frames.get(layer)!, HERE, () => this.rest(layer));
    const below = this.below(layer);
    if (below) slide(this.frames.get(below)!, ASIDE);
  }

  drop(layer: Layer) {
    this.shown = this.shown.filter((other) => other !== layer);
    this.resting = this.resting.filter((other) => other !== layer);
  }

  private rest(layer: Layer) {
    this.resting = [...this.resting, layer];
    this.take();
  }

  private lift(layer: Layer) {
    if (this.resting.includes(layer)) this.resting = this.resting.filter((other) => other !== layer);
  }

  /** The page that comes to sight when this one moves. */
  private below(layer: Layer): Layer | undefined {
    return this.shown.findLast(
      (other) => other.kind === "page" && other.id < layer.id && this.frames.has(other) && !this.isLeaving(other),
    );
  }

  /** A closed layer stays to be seen leaving, if it was to be seen at all. */
  private take() {
    const open = this.navigator.layers;
    const leaving = this.shown.filter(
      (layer) => !open.includes(layer) && this.frames.has(layer) && !this.isHidden(layer),
    );
    this.shown = [...open, ...leaving].sort((a, b) => a.id - b.id);
    this.resting = this.resting.filter((layer) => this.shown.includes(layer));
  }
}

const timing = (duration: number) => ({
  duration: matchMedia("(prefers-reduced-motion: reduce)").matches ? 1 : duration,
  easing: "cubic-bezier(0.32, 0.72, 0, 1)",
});

function place(frame: HTMLElement, where: string) {
  for (const running of frame.getAnimations()) running.cancel();
  frame.style.transform = where;
}

/** Moves a frame from wherever it is. Only its transform changes, which costs the browser no layout. */
function slide(frame: HTMLElement, to: string, onArrived: (() => void) | null = null) {
  const from = getComputedStyle(frame).transform;
  place(frame, to);
  frame.animate({ transform: [from, to] }, timing(320)).onfinish = onArrived;
}

/** Draws the stack inside the phone's frame. */
export const NavigatorView = observer(({ navigator }: { navigator: Navigator }) => {
  const [stage] = useState(() => new Stage(navigator));
  useEffect(() => stage.follow(), [stage]);
  useSystemBack(navigator);
  return stage.shown.map((layer) => {
    if (layer.kind !== "page") return <OverlayFrame key={layer.id} layer={layer} stage={stage} />;
    return layer.binding && <PageFrame key={layer.id} layer={layer} stage={stage} />;
  });
});

interface FrameProps {
  layer: Layer;
  stage: Stage;
}

const PageFrame = observer(({ layer, stage }: FrameProps) => {
  const frame = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const forget = stage.hold(layer, frame.current!);
    stage.enter(layer);
    return forget;
  }, [layer, stage]);

  const isLeaving = stage.isLeaving(layer);
  useLayoutEffect(() => {
    if (isLeaving) stage.leave(layer);
  }, [layer, stage, isLeaving]);

  const [view] = useState(() => createElement(layer.binding!.view)); // the same one: what moves is not drawn again
  const isHidden = stage.isHidden(layer);
  return (
    <div
      ref={frame}
      data-page={layer.name}
      className="absolute inset-0 overflow-hidden bg-white shadow-[-8px_0_24px_rgba(0,0,0,0.06)] will-change-transform contain-strict"
      style={{ zIndex: layer.id, visibility: isHidden ? "hidden" : undefined }}
      inert={stage.navigator.page !== layer}
    >
      <Activity mode={isHidden ? "hidden" : "visible"}>
        <LayerContext value={layer}>{view}</LayerContext>
      </Activity>
      {stage.navigator.layers[0] !== layer && <BackEdge layer={layer} stage={stage} />}
    </div>
  );
});

/** The strip at the left edge from which a page is pulled away. */
function BackEdge({ layer, stage }: FrameProps) {
  const pull = useRef({ isOn: false, width: 1, start: 0, x: 0, time: 0, speed: 0 }).current;

  const move = (event: PointerEvent) => {
    if (!pull.isOn || !layer.isOpen || event.clientX === pull.x) return;
    const speed = (event.clientX - pull.x) / Math.max(1, event.timeStamp - pull.time);
    Object.assign(pull, { x: event.clientX, time: event.timeStamp, speed });
    stage.drag(layer, Math.max(0, pull.x - pull.start) / pull.width);
  };
  const release = (event: PointerEvent) => {
    if (!pull.isOn) return;
    pull.isOn = false;
    if (pull.time === 0) return tapBelow(event);
    const isFlung = event.timeStamp - pull.time < 100 && Math.abs(pull.speed) > 0.4;
    const goes = isFlung ? pull.speed > 0 : pull.x - pull.start > pull.width * 0.4;
    if (goes && event.type === "pointerup") stage.navigator.back();
    if (layer.isOpen) stage.settle(layer);
  };
  return (
    <div
      className="absolute inset-y-0 left-0 z-50 w-12 touch-none"
      onPointerDown={({ isPrimary, currentTarget, pointerId, clientX }) => {
        if (!isPrimary) return;
        currentTarget.setPointerCapture(pointerId);
        const width = currentTarget.parentElement!.clientWidth;
        Object.assign(pull, { isOn: true, width, start: clientX, x: clientX, time: 0, speed: 0 });
      }}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={release}
    />
  );
}

/** A mere tap on the strip is meant for what lies below it. */
function tapBelow({ currentTarget, clientX, clientY, type }: PointerEvent) {
  const target = document.elementsFromPoint(clientX, clientY).find((element) => element !== currentTarget);
  if (type === "pointerup") target?.dispatchEvent(new MouseEvent("click", { bubbles: true, clientX, clientY }));
}

const EASE = "duration-350 ease-[cubic-bezier(0.32,0.72,0,1)]";
const LOOKS = {
  sheet: {
    backdrop: "opacity-[calc(0.5*(1-var(--drawer-swipe-progress)))] data-swiping:duration-0",
    viewport: "items-end",
    popup: `max-h-[92%] w-full touch-auto overflow-y-auto overscroll-contain rounded-t-12 bg-white pb-[env(safe-area-inset-bottom,0px)] transition-transform ${EASE} [transform:translateY(var(--drawer-swipe-movement-y))] data-ending-style:[transform:translateY(100%)] data-starting-style:[transform:translateY(100%)] data-swiping:duration-0 data-swiping:select-none`,
  },
  dialog: {
    backdrop: "opacity-50",
    viewport: "items-center justify-center",
    popup:
      "transition-[opacity,scale] duration-200 ease-out data-ending-style:opacity-0 data-starting-style:scale-95 data-starting-style:opacity-0",
  },
};

const OverlayFrame = observer(({ layer, stage }: FrameProps) => {
  const [frame, setFrame] = useState<HTMLDivElement | null>(null);
  useLayoutEffect(() => (frame ? stage.hold(layer, frame) : undefined), [layer, stage, frame]);
  const popup = useRef<HTMLDivElement>(null);
  const looks = LOOKS[layer.kind as keyof typeof LOOKS];
  const Part = (layer.kind === "sheet" ? Drawer : Dialog) as typeof Dialog;

  /** A tap outside, Escape, a pull downwards and the phone's back key all end in the one `back` of the stack. */
  const onOpenChange = (_: boolean, details: Dialog.Root.ChangeEventDetails) => {
    const isBackKey = (details.reason as string) === "close-watcher";
    const isForUs = stage.navigator.top === layer && !details.event.defaultPrevented;
    if (isBackKey || isForUs) stage.navigator.back();
    if (layer.isOpen) details.cancel();
  };
  return (
    <div
      ref={setFrame}
      className="absolute inset-0 overflow-hidden"
      style={{ zIndex: layer.id, visibility: stage.isHidden(layer) ? "hidden" : undefined }}
      inert={stage.navigator.top !== layer}
    >
      <Part.Root
        open={!!frame && layer.isOpen}
        modal="trap-focus"
        onOpenChange={onOpenChange}
        onOpenChangeComplete={(open) => open || stage.drop(layer)}
      >
        <Part.Portal container={frame}>
          <Part.Backdrop
            className={`absolute inset-0 bg-black transition-opacity ${EASE} data-ending-style:opacity-0 data-starting-style:opacity-0 ${looks.backdrop}`}
          />
          <Part.Viewport className={`absolute inset-0 flex ${looks.viewport}`}>
            <Part.Popup ref={popup} initialFocus={popup} className={`outline-none ${looks.popup}`}>
              <LayerContext value={layer}>{layer.content}</LayerContext>
            </Part.Popup>
          </Part.Viewport>
        </Part.Portal>
      </Part.Root>
    </div>
  );
});

/** Entries of the app's own above the page's in the browser's history; several, as quick presses come at once. */
const GUARDS = 3;

/** The browser's back button, and with it the phone's, closes the top layer. */
function useSystemBack(navigator: Navigator) {
  useEffect(() => {
    const standing = (): number => history.state?.guard ?? 0;
    const guard = () => {
      for (let at = standing(); at < GUARDS; ) history.pushState({ guard: ++at }, "");
    };
    // Taking a guard means "back", and it is put there again.
    const onPop = () => {
      if (standing() === GUARDS) return;
      if (navigator.back()) guard();
      else history.go(-1 - standing());
    };
    guard();
    addEventListener("popstate", onPop);
    const unobserve = observe(navigator, "layers", guard);
    return () => {
      removeEventListener("popstate", onPop);
      unobserve();
    };
  }, [navigator]);
}
