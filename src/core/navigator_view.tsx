import { observer } from "mobx-react-lite";
import {
  Activity,
  type MouseEvent as Click,
  Component,
  type ComponentProps,
  createContext,
  createElement,
  type PointerEvent as Press,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { keepFocus } from "./focus";
import { followFinger } from "./follow_finger";
import type { Layer, LogicClass } from "./layer";
import { Loaded } from "./loaded";
import { inTime, type Navigator } from "./navigator";
import { type FrameProps, Stage, timing } from "./stage";
import { taskSigns } from "./task";

export const LayerContext = createContext<Layer | null>(null);

/** The layer that the view stands in; of a page that takes arguments, `useLayer<PageOf<"/name">>()`. */
export function useLayer<L extends Layer = Layer>(): L {
  const layer = useContext(LayerContext);
  if (!layer) throw new Error("This view stands in no layer");
  return layer as L;
}

/** The logic of the layer that the view stands in. */
export const useLogic = <T extends object>(type: LogicClass<T>): T => useLayer().use(type);

/** The heading by which a screen reader names a sheet or a dialog. */
export const LayerTitle = (props: ComponentProps<"h2">) => <h2 {...props} id={useLayer().titleId} />;

/** While the view is to be seen, the back key first closes what `step` can close (true), and only then the layer. */
export function useBackStep(step: () => boolean) {
  const layer = useLayer();
  useEffect(() => layer.addBackStep(step), [layer, step]);
}

/** Draws the stack inside the phone's frame. */
export const NavigatorView = observer(({ navigator }: { navigator: Navigator }) => {
  const [stage] = useState(() => new Stage(navigator));
  useEffect(() => stage.follow(), [stage]);
  useEffect(() => void setTimeout(fetchFrame, SPARE_TIME), []);
  useSystemBack(stage);
  useEscape(navigator);
  return (
    <>
      <div className="absolute inset-0" style={{ zIndex: stage.shield }} />
      {stage.shown.map((layer) => {
        if (layer.kind === "page") return layer.binding && <PageFrame key={layer.id} layer={layer} stage={stage} />;
        const Frame = layer.kind === "dialog" ? DialogFrame : LateSheetFrame;
        return <Frame key={layer.id} layer={layer} stage={stage} />;
      })}
    </>
  );
});

interface ContentProps extends FrameProps {
  children: ReactNode;
}

/** What a layer shows. An error in it stays in it. */
const Content = observer(({ layer, stage, children }: ContentProps) => {
  const Broken = stage.navigator.broken;
  return (
    <LayerContext value={layer}>
      {layer.failure === null ? <Boundary onError={layer.fail}>{children}</Boundary> : <Broken layer={layer} />}
    </LayerContext>
  );
});

interface BoundaryProps {
  onError: (error: unknown) => void;
  /** Stands there after an error; `again` makes another try. */
  instead?: (again: () => void) => ReactNode;
  children: ReactNode;
}

/** Keeps an error while drawing from spreading. */
export class Boundary extends Component<BoundaryProps> {
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override state = { hasFailed: false };
  private readonly again = () => this.setState({ hasFailed: false });
  override componentDidCatch(error: unknown) {
    this.props.onError(error);
  }
  override render() {
    return this.state.hasFailed ? this.props.instead?.(this.again) : this.props.children;
  }
}

const FIELDS = "input, textarea, [contenteditable]";

const PageFrame = observer(({ layer, stage }: FrameProps) => {
  const frame = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const forget = stage.hold(layer, frame.current!);
    // The keyboard goes with what it belongs to. The rest loses the focus once hidden: now that would cost a layout.
    const focused = document.activeElement as HTMLElement | null;
    if (focused?.matches(FIELDS) && !frame.current!.contains(focused)) focused.blur();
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
      role="group"
      aria-labelledby={layer.titleId}
      tabIndex={-1}
      className={`absolute inset-0 overflow-hidden bg-white outline-none shadow-[-8px_0_24px_rgba(0,0,0,0.06)] will-change-transform contain-strict ${stage.touch(layer)}`}
      style={{ zIndex: layer.id, visibility: isHidden ? "hidden" : undefined, background: layer.binding!.ground }}
      inert={stage.navigator.top?.kind === "dialog"}
    >
      <Activity mode={isHidden ? "hidden" : "visible"}>
        <Content layer={layer} stage={stage}>
          {view}
        </Content>
      </Activity>
      {stage.navigator.layers[0] !== layer && <BackEdge layer={layer} stage={stage} />}
    </div>
  );
});

/** The strip at the left edge from which a page is pulled away. */
function BackEdge({ layer, stage }: FrameProps) {
  const strip = useRef<HTMLDivElement>(null);
  const letGo = useRef(() => {});
  /** A second finger makes it a pinch. While one lies on the page, the strip leaves the next to the page as well. */
  useEffect(() => {
    const { style, parentElement: page } = strip.current!;
    const press = (event: PointerEvent) => {
      if (!event.isPrimary) return letGo.current();
      if (event.target === strip.current) return;
      style.pointerEvents = "none";
      followFinger(event, {
        end: () => {
          style.pointerEvents = "";
        },
      });
    };
    page!.addEventListener("pointerdown", press, true);
    return () => page!.removeEventListener("pointerdown", press, true);
  }, []);

  const pull = (press: Press) => {
    if (!press.isPrimary) return;
    const width = press.currentTarget.parentElement!.clientWidth;
    let [x, time, speed] = [press.clientX, 0, 0];
    letGo.current = followFinger(press, {
      move: (place) => {
        if (place.x === x) return;
        speed = (place.x - x) / Math.max(1, place.time - time);
        ({ x, time } = place);
        stage.drag(layer, Math.max(0, x - press.clientX) / width);
      },
      end: (lifted) => {
        if (time === 0) return;
        const isFlung = lifted && lifted.time - time < 100 && Math.abs(speed) > 0.4;
        const goes = isFlung ? speed > 0 : x - press.clientX > width * 0.4;
        if (goes && lifted) stage.navigator.back();
        if (layer.isOpen) stage.settle(layer);
      },
    });
  };
  return (
    <div
      ref={strip}
      className="absolute inset-y-0 left-0 z-50 w-12 touch-none"
      onPointerDown={pull}
      onClick={tapBelow}
      aria-hidden="true"
    />
  );
}

/**
 * A mere tap on the strip is meant for what lies below it. That the strip takes taps also keeps the browser from handing a finger
 * on it to a button nearby.
 */
function tapBelow({ currentTarget: strip, clientX, clientY }: Click) {
  const target = document.elementsFromPoint(clientX, clientY).find((element) => element !== strip);
  target?.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1, clientX, clientY }));
}

const DIALOG = 300;

/** A dialog in the middle of the screen. What lies below is out of reach, so the focus cannot leave it. */
const DialogFrame = observer(({ layer, stage }: FrameProps) => {
  const frame = useRef<HTMLDivElement>(null);
  const popup = useRef<HTMLDivElement>(null);
  const { isOpen } = layer;

  const before = useRef<ReturnType<typeof keepFocus>>(null);

  useLayoutEffect(() => {
    const forget = stage.hold(layer, frame.current!);
    frame.current!.animate({ opacity: [0, 1] }, timing(DIALOG));
    popup.current!.animate({ scale: [0.95, 1] }, timing(DIALOG));
    before.current ??= keepFocus(); // at once: soon it will have lost the focus
    popup.current!.focus({ preventScroll: true });
    return forget;
  }, [layer, stage]);

  useEffect(() => {
    const onKey = ({ key, isComposing }: KeyboardEvent) => {
      if (key === "Escape" && !isComposing && stage.navigator.top === layer) stage.navigator.back();
    };
    addEventListener("keydown", onKey);
    return () => removeEventListener("keydown", onKey);
  }, [layer, stage]);

  useEffect(() => {
    if (isOpen) return;
    requestAnimationFrame(() => before.current?.giveBack()); // within reach again by then
    const leaving = frame.current!.animate({ opacity: [1, 0] }, { ...timing(DIALOG), fill: "forwards" });
    leaving.onfinish = () => stage.drop(layer);
  }, [layer, stage, isOpen]);

  return (
    <div
      ref={frame}
      className={`absolute inset-0 flex items-center justify-center overflow-hidden ${isOpen ? stage.touch(layer) : ""}`}
      style={{ zIndex: layer.id, visibility: stage.isHidden(layer) ? "hidden" : undefined }}
      inert={stage.navigator.top !== layer}
    >
      <div className="absolute inset-0 bg-black/54" onClick={() => stage.navigator.back()} aria-hidden="true" />
      <div
        ref={popup}
        role="dialog"
        aria-modal="true"
        aria-labelledby={layer.titleId}
        tabIndex={-1}
        className="relative outline-none"
      >
        <Content layer={layer} stage={stage}>
          {layer.content}
        </Content>
      </div>
    </div>
  );
});

/** Sheets follow the finger; what they need for that is loaded after the first screen, or with the first sheet. */
const SPARE_TIME = 2000;
const sheetFrame = new Loaded(async () => (await inTime(import("./sheet_frame"))).SheetFrame);
let coming: Promise<void> | null = null;
/** Whoever needs the frame while it is on its way waits for the same one. */
const fetchFrame = () => {
  coming ??= sheetFrame.load().finally(() => {
    coming = null;
  });
  return coming;
};

const LateSheetFrame = observer(({ layer, stage }: FrameProps) => {
  const Frame = sheetFrame.value;
  useEffect(() => {
    if (Frame) return;
    const hide = taskSigns.busy("");
    void fetchFrame().then(() => {
      if (sheetFrame.value) return;
      stage.navigator.onFailed(new Error("The frame of the sheets did not come"));
      layer.close();
    });
    return hide;
  }, [layer, stage, Frame]);
  return (
    Frame &&
    layer.content && (
      <Frame layer={layer} stage={stage}>
        <Content layer={layer} stage={stage}>
          {layer.content}
        </Content>
      </Frame>
    )
  );
});

/** Escape closes a panel on a page, and never the page. Sheets and dialogs hear it themselves, later. */
function useEscape(navigator: Navigator) {
  useEffect(() => {
    const onKey = ({ key, isComposing }: KeyboardEvent) => {
      if (key === "Escape" && !isComposing && navigator.top?.kind === "page") navigator.top.goesBackAStep();
    };
    addEventListener("keydown", onKey, true);
    return () => removeEventListener("keydown", onKey, true);
  }, [navigator]);
}

/** Entries of the app's own above the page's in the browser's history: so often one can go back without a tap between. */
const GUARDS = 6;

/** The browser's back button, and with it the phone's, closes the top layer. */
function useSystemBack(stage: Stage) {
  useEffect(() => {
    const standing = (): number => history.state?.guard ?? 0;
    let stood = standing();
    const guard = (count: number) => {
      for (stood = standing(); stood < count; ) history.pushState({ guard: ++stood }, "");
    };
    const onPop = (event: PopStateEvent) => {
      const isBack = standing() < stood;
      stood = standing();
      if (!isBack) return;
      if (stage.goBack(event)) guard(1);
      else history.go(-1 - stood);
    };
    // "Back" passes over entries that no tap has brought about, and would leave the app.
    const onTap = () => guard(GUARDS);
    addEventListener("popstate", onPop);
    addEventListener("click", onTap, true);
    return () => {
      removeEventListener("popstate", onPop);
      removeEventListener("click", onTap, true);
    };
  }, [stage]);
}
