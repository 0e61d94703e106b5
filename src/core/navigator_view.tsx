import { Dialog } from "@base-ui/react/dialog";
import { Drawer } from "@base-ui/react/drawer";
import { makeAutoObservable, observableRef, observe, runInAction } from "mobx";
import { observer } from "mobx-react-lite";
import {
  Activity,
  createContext,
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

const SLIDE = { duration: 320, easing: "cubic-bezier(0.32, 0.72, 0, 1)", fill: "both" } as const;
const FADE = { duration: 220, easing: "ease-out", fill: "both" } as const;

/** What is to be seen of the stack: its layers, and those that are still on their way out. */
class Stage {
  shown: readonly Layer[] = [];
  /** Pages that have come to rest hide those below. */
  resting: ReadonlySet<Layer> = new Set();
  readonly frames = new Map<Layer, HTMLElement>();

  constructor(readonly navigator: Navigator) {
    makeAutoObservable(this, { shown: observableRef, resting: observableRef, frames: false, navigator: false });
    this.shown = navigator.layers;
  }

  follow() {
    this.take();
    return observe(this.navigator, "layers", () => this.take());
  }

  isHidden(layer: Layer): boolean {
    const at = this.shown.indexOf(layer);
    return this.shown.slice(at + 1).some((above) => above.kind === "page" && above.isOpen && this.resting.has(above));
  }

  below(layer: Layer): HTMLElement | undefined {
    const page = this.shown.slice(0, this.shown.indexOf(layer)).findLast((other) => other.kind === "page");
    return page && this.frames.get(page);
  }

  rest(layer: Layer) {
    this.resting = new Set(this.resting).add(layer);
    this.take();
  }

  /** A closed layer stays to be seen leaving, unless a page that has come to rest covers it. */
  take() {
    const open = this.navigator.layers;
    const leaving = this.shown.filter((layer) => !open.includes(layer) && !this.isHidden(layer));
    this.shown = [...open, ...leaving].sort((a, b) => a.id - b.id);
  }

  drop(layer: Layer) {
    this.shown = this.shown.filter((other) => other !== layer);
    this.resting = new Set([...this.resting].filter((other) => other !== layer));
    this.frames.delete(layer);
  }
}

/** Draws the stack inside the phone's frame. */
export const NavigatorView = observer(({ navigator }: { navigator: Navigator }) => {
  const [stage] = useState(() => new Stage(navigator));
  useEffect(() => stage.follow(), [stage]);
  useSystemBack(navigator);
  return stage.shown.map((layer) => {
    const Frame = { page: PageFrame, sheet: SheetFrame, dialog: DialogFrame }[layer.kind];
    return <Frame key={layer.id} layer={layer} stage={stage} />;
  });
});

interface FrameProps {
  layer: Layer;
  stage: Stage;
}

const PageFrame = observer(({ layer, stage }: FrameProps) => {
  const frame = useRef<HTMLDivElement>(null);
  const View = layer.binding?.view;
  const isReady = !!View;

  useLayoutEffect(() => {
    const element = frame.current;
    if (!element || !isReady) return;
    stage.frames.set(layer, element);
    const isAlone = stage.navigator.layers[0] === layer;
    const below = stage.below(layer);
    if (stage.shown[0] === layer) return void runInAction(() => stage.rest(layer));
    const entrance = isAlone
      ? element.animate([{ opacity: 0 }, { opacity: 1 }], FADE)
      : element.animate([{ transform: "translateX(100%)" }, { transform: "none" }], SLIDE);
    const away = isAlone
      ? undefined
      : below?.animate([{ transform: "none" }, { transform: "translateX(-25%)" }], SLIDE);
    entrance.onfinish = () => {
      entrance.cancel();
      away?.cancel();
      stage.rest(layer);
    };
    return () => {
      entrance.cancel();
      away?.cancel();
    };
  }, [layer, stage, isReady]);

  useEffect(() => {
    if (layer.isOpen) return;
    const element = frame.current;
    const isCovered = stage.shown
      .slice(stage.shown.indexOf(layer) + 1)
      .some((above) => above.kind === "page" && above.isOpen);
    if (isCovered) return; // it goes when the page above has come to rest
    if (!element || !isReady) return stage.drop(layer);
    const from = element.style.transform || "none";
    element.style.transform = "";
    const below = stage.below(layer);
    const belowFrom = below?.style.transform || "translateX(-25%)";
    if (below) below.style.transform = "";
    below?.animate([{ transform: belowFrom }, { transform: "none" }], { ...SLIDE, fill: "none" });
    const exit = element.animate([{ transform: from }, { transform: "translateX(100%)" }], SLIDE);
    exit.onfinish = () => stage.drop(layer);
  }, [layer, stage, isReady, layer.isOpen]);

  return (
    <div
      ref={frame}
      data-page={layer.name}
      className="absolute inset-0 overflow-hidden shadow-[-8px_0_24px_rgba(0,0,0,0.06)]"
      style={{
        zIndex: layer.id,
        pointerEvents: layer.isOpen ? undefined : "none",
        visibility: isReady ? undefined : "hidden",
      }}
      inert={!layer.isOpen || stage.navigator.page !== layer}
    >
      <Activity mode={stage.isHidden(layer) ? "hidden" : "visible"}>
        <LayerContext value={layer}>{View && <View />}</LayerContext>
      </Activity>
      {stage.navigator.layers[0] !== layer && <BackEdge layer={layer} stage={stage} />}
    </div>
  );
});

/** The strip at the left edge from which a page is pulled away. */
function BackEdge({ layer, stage }: FrameProps) {
  const start = useRef<{ x: number; time: number } | null>(null);
  const place = (shift: number) => {
    const page = stage.frames.get(layer);
    const below = stage.below(layer);
    const width = page?.clientWidth || 1;
    if (page) page.style.transform = shift ? `translateX(${shift}px)` : "";
    if (below) below.style.transform = shift ? `translateX(${-25 * (1 - shift / width)}%)` : "";
  };
  const shiftOf = (event: PointerEvent) => Math.max(0, event.clientX - (start.current?.x ?? event.clientX));
  const release = (event: PointerEvent) => {
    if (!start.current) return;
    const shift = shiftOf(event);
    const speed = shift / Math.max(1, event.timeStamp - start.current.time);
    start.current = null;
    const goes = shift > event.currentTarget.parentElement!.clientWidth * 0.4 || (speed > 0.5 && shift > 30);
    if (goes && event.type === "pointerup") stage.navigator.back();
    if (layer.isOpen) {
      place(0);
      stage.rest(layer);
    }
  };
  return (
    <div
      className="absolute inset-y-0 left-0 z-50 w-12 touch-none"
      onPointerDown={(event) => {
        start.current = { x: event.clientX, time: event.timeStamp };
        event.currentTarget.setPointerCapture(event.pointerId);
        const resting = new Set(stage.resting);
        resting.delete(layer); // the page below comes to sight
        stage.resting = resting;
      }}
      onPointerMove={(event) => start.current && place(shiftOf(event))}
      onPointerUp={release}
      onPointerCancel={release}
    />
  );
}

const BACKDROP =
  "absolute inset-0 bg-black transition-opacity duration-300 ease-[cubic-bezier(0.32,0.72,0,1)] data-ending-style:opacity-0 data-starting-style:opacity-0";

const SheetFrame = observer(({ layer, stage }: FrameProps) => {
  const [portal, setPortal] = useState<HTMLDivElement | null>(null);
  return (
    <div
      ref={setPortal}
      className="absolute inset-0 overflow-hidden"
      style={{ zIndex: layer.id, pointerEvents: layer.isOpen ? undefined : "none" }}
    >
      {portal && (
        <Drawer.Root
          open={layer.isOpen}
          modal={stage.navigator.top === layer ? "trap-focus" : false}
          disablePointerDismissal={!layer.dismissible}
          onOpenChange={(open, { reason }) => {
            if (open) return;
            if (layer.dismissible || reason === "close-press") layer.close();
          }}
          onOpenChangeComplete={(open) => !open && stage.drop(layer)}
        >
          <Drawer.Portal container={portal}>
            <Drawer.Backdrop
              className={`${BACKDROP} opacity-[calc(0.5*(1-var(--drawer-swipe-progress)))] data-swiping:duration-0`}
            />
            <Drawer.Viewport className="absolute inset-0 flex items-end">
              <Drawer.Popup className="max-h-[92%] w-full touch-auto overflow-y-auto overscroll-contain rounded-t-12 bg-white pb-[env(safe-area-inset-bottom,0px)] outline-none transition-transform duration-350 ease-[cubic-bezier(0.32,0.72,0,1)] [transform:translateY(var(--drawer-swipe-movement-y))] data-ending-style:[transform:translateY(100%)] data-starting-style:[transform:translateY(100%)] data-swiping:duration-0 data-swiping:select-none">
                <LayerContext value={layer}>{layer.content}</LayerContext>
              </Drawer.Popup>
            </Drawer.Viewport>
          </Drawer.Portal>
        </Drawer.Root>
      )}
    </div>
  );
});

const DialogFrame = observer(({ layer, stage }: FrameProps) => {
  const [portal, setPortal] = useState<HTMLDivElement | null>(null);
  return (
    <div
      ref={setPortal}
      className="absolute inset-0 overflow-hidden"
      style={{ zIndex: layer.id, pointerEvents: layer.isOpen ? undefined : "none" }}
    >
      {portal && (
        <Dialog.Root
          open={layer.isOpen}
          modal={stage.navigator.top === layer ? "trap-focus" : false}
          disablePointerDismissal={!layer.dismissible}
          onOpenChange={(open) => !open && layer.dismissible && layer.close()}
          onOpenChangeComplete={(open) => !open && stage.drop(layer)}
        >
          <Dialog.Portal container={portal}>
            <Dialog.Backdrop className={`${BACKDROP} opacity-50`} />
            <Dialog.Viewport className="pointer-events-none absolute inset-0 flex items-center justify-center">
              <Dialog.Popup className="pointer-events-auto outline-none transition-[opacity,scale] duration-200 ease-out data-ending-style:opacity-0 data-starting-style:scale-95 data-starting-style:opacity-0">
                <LayerContext value={layer}>{layer.content}</LayerContext>
              </Dialog.Popup>
            </Dialog.Viewport>
          </Dialog.Portal>
        </Dialog.Root>
      )}
    </div>
  );
});

/** The browser's back button, and with it the phone's, closes the top layer. */
function useSystemBack(navigator: Navigator) {
  useEffect(() => {
    // One entry of the app's own lies above the page's: taking it means "back", and it is put there again.
    const guard = () => history.state?.guard || history.pushState({ guard: true }, "");
    const onPop = () => {
      if (navigator.back()) guard();
      else history.back();
    };
    guard();
    addEventListener("popstate", onPop);
    return () => removeEventListener("popstate", onPop);
  }, [navigator]);
}
