import { followFinger, type Place } from "@/core/gestures";

/** Between two pictures, in pixels of the screen. */
const GAP = 50;
/** Where a picture may rest, and how far fingers may take it meanwhile. */
const REST = [0.8, 5] as const;
const REACH = [0.64, 6] as const;
const DOUBLE_TAP_SCALE = 2.5;
const GLIDE = 320;
/** How long a flung picture would run on at its speed, in milliseconds. */
const RUN = 160;

const clamp = (value: number, [least, most]: readonly [number, number]) => Math.min(most, Math.max(least, value));

interface Point {
  x: number;
  y: number;
}

/** An element that is moved and enlarged by hand. */
class Moved {
  x = 0;
  y = 0;
  scale = 1;

  constructor(readonly element: HTMLElement) {}

  /** Goes there, at once or gliding. */
  put({ x = this.x, y = this.y, scale = this.scale }: Partial<Point & { scale: number }>, glide = 0) {
    Object.assign(this, { x, y, scale });
    this.element.style.transition = glide ? `transform ${glide}ms cubic-bezier(0.2, 0.8, 0.3, 1)` : "none";
    this.element.style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
  }

  /** A finger catches it in the middle of a glide. */
  grasp() {
    const { e: x, f: y, a: scale } = new DOMMatrix(getComputedStyle(this.element).transform);
    this.put({ x, y, scale });
  }

  /** Enlarges around a point of the frame, whose middle is 0, 0. */
  zoom(scale: number, { x, y }: Point) {
    const factor = scale / this.scale;
    this.put({ scale, x: x + (this.x - x) * factor, y: y + (this.y - y) * factor });
  }
}

/**
 * Pictures side by side under the fingers: a swipe turns the page, two fingers and a double tap enlarge. One finger moves
 * an enlarged picture up to its edge; only the next swipe from there turns the page. The arrow keys turn it too.
 */
export class Gallery {
  private index = 0;
  private readonly strip: Moved;
  private readonly pictures: Moved[];
  private readonly fingers = new Map<number, Point>();
  /** How far the strip is off its page, before it resists at its ends. */
  private shift = 0;
  /** How far it may get off during this touch. */
  private leeway: readonly [number, number] = [0, 0];
  /** Where the fingers' middle has been of late. */
  private trail: (Point & { time: number })[] = [];
  private lastMiddle: Point = { x: 0, y: 0 };
  private pressed: Point = { x: 0, y: 0 };
  private lastTap = Number.NEGATIVE_INFINITY;
  private hasMoved = false;
  /** One finger lies beside the pictures, on the strip at the page's edge for one. With a second it makes a pinch. */
  private isAside = false;

  /** `strip` holds a frame for each picture; what moves is the frame's first child. */
  constructor(
    private readonly frame: HTMLElement,
    strip: HTMLElement,
    start: number,
    private readonly onTurned: (index: number) => void,
  ) {
    this.strip = new Moved(strip);
    this.pictures = Array.from(strip.children, (page) => new Moved(page.firstElementChild as HTMLElement));
    this.index = start;
  }

  attach(): () => void {
    const ending = new AbortController();
    const page = this.frame.closest("[data-page]") ?? this.frame;
    page.addEventListener("pointerdown", this.down as EventListener, { signal: ending.signal });
    addEventListener("keydown", this.key, { signal: ending.signal });
    const resized = new ResizeObserver(() => this.strip.put({ x: this.restOf(this.index) }));
    resized.observe(this.frame);
    return () => {
      ending.abort();
      resized.disconnect();
    };
  }

  private turnTo(index: number) {
    this.shift = 0;
    this.strip.put({ x: this.restOf(index) }, GLIDE);
    if (index === this.index) return;
    this.picture.put({ x: 0, y: 0, scale: 1 }, GLIDE);
    this.index = index;
    this.onTurned(index);
  }

  private readonly key = ({ key }: KeyboardEvent) => {
    const step = key === "ArrowRight" ? 1 : key === "ArrowLeft" ? -1 : 0;
    if (step !== 0 && this.fingers.size === 0) this.turnTo(clamp(this.index + step, [0, this.pictures.length - 1]));
  };

  private get picture(): Moved {
    return this.pictures[this.index]!;
  }

  private restOf(index: number): number {
    return -index * (this.frame.clientWidth + GAP);
  }

  private pointOf({ x, y }: Point): Point {
    const { left, top, width, height } = this.frame.getBoundingClientRect();
    return { x: x - left - width / 2, y: y - top - height / 2 };
  }

  /** The fingers' middle, and how far they are spread. */
  private grip(): Point & { spread: number } {
    const [a, b] = [...this.fingers.values()] as [Point, Point | undefined];
    if (!b) return { ...a, spread: 1 };
    return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, spread: Math.max(1, Math.hypot(a.x - b.x, a.y - b.y)) };
  }

  /** How far the picture may be moved off the middle without showing what lies beyond its edge. */
  private slack(scale = this.picture.scale): Point {
    const { clientWidth: width, clientHeight: height } = this.frame;
    const image = this.picture.element.querySelector("img");
    const ratio = image?.naturalWidth ? image.naturalWidth / image.naturalHeight : width / height;
    const fitted = Math.min(width, height * ratio);
    return {
      x: Math.max(0, (fitted * scale - width) / 2),
      y: Math.max(0, ((fitted / ratio) * scale - height) / 2),
    };
  }

  private readonly down = (event: PointerEvent) => {
    if (this.fingers.size === 2 || event.button !== 0) return;
    const isFirst = this.fingers.size === 0 || this.isAside;
    const { pointerId } = event;
    this.fingers.set(pointerId, this.pointOf(event));
    followFinger(event, {
      move: (place) => this.move(pointerId, place),
      end: (lifted) => this.up(pointerId, lifted),
    });
    this.isAside = this.fingers.size === 1 && !this.frame.contains(event.target as Node);
    if (this.isAside) return;
    if (isFirst) this.grasp();
    if (this.fingers.size === 2) {
      this.hasMoved = true;
      this.leeway = [Math.min(0, this.shift), Math.max(0, this.shift)];
    }
    this.trail = [];
  };

  /** What glides stops under the finger. */
  private grasp() {
    const { strip, picture } = this;
    strip.grasp();
    picture.grasp();
    this.shift = strip.x - this.restOf(this.index);
    this.hasMoved = Math.abs(this.shift) > 1;
    this.pressed = this.grip();
    const { x } = this.slack();
    this.leeway = [picture.x > 1 - x ? 0 : Number.NEGATIVE_INFINITY, picture.x < x - 1 ? 0 : Number.POSITIVE_INFINITY];
  }

  private move(finger: number, place: Place) {
    const before = this.grip();
    this.fingers.set(finger, this.pointOf(place));
    if (this.isAside) return;
    const after = this.grip();
    const [right, down] = [after.x - before.x, after.y - before.y];
    this.trail.push({ ...after, time: place.time });
    this.lastMiddle = after;

    const { picture } = this;
    if (this.fingers.size === 2) {
      picture.put({ x: picture.x + right, y: picture.y + down });
      picture.zoom(clamp((picture.scale * after.spread) / before.spread, REACH), after);
      return;
    }
    if (!this.hasMoved && Math.hypot(after.x - this.pressed.x, after.y - this.pressed.y) < 6) return;
    this.hasMoved = true;
    const slack = this.slack();
    const high = Math.max(slack.y, Math.abs(picture.y));
    const wanted = picture.x + this.shift + right;
    const x = clamp(wanted, [-slack.x, slack.x]);
    picture.put({ x, y: clamp(picture.y + down, [-high, high]) });
    this.shift = clamp(wanted - x, this.leeway);
    const isEnd = this.shift > 0 ? this.index === 0 : this.index === this.pictures.length - 1;
    this.strip.put({ x: this.restOf(this.index) + this.shift * (isEnd ? 0.35 : 1) });
  }

  private up(finger: number, lifted: Place | null) {
    this.fingers.delete(finger);
    if (this.isAside) return;
    const speed = this.speedAt(lifted?.time ?? Number.POSITIVE_INFINITY);
    this.trail = [];
    if (this.fingers.size > 0) return;
    const { picture, shift } = this;
    const scale = clamp(picture.scale, REST); // a touch may have stopped it on its way there
    if (!lifted) {
      this.settle(scale, this.lastMiddle);
      return this.turnTo(this.index);
    }
    if (!this.hasMoved) {
      const isDouble = lifted.time - this.lastTap < 300;
      this.lastTap = isDouble ? Number.NEGATIVE_INFINITY : lifted.time;
      return this.settle(!isDouble ? scale : scale > 1 ? 1 : DOUBLE_TAP_SCALE, this.pressed);
    }
    const isFlung = Math.abs(speed.x) > 0.3 && speed.x * shift > 0 && Math.abs(shift) > 8;
    const step = isFlung || Math.abs(shift) > this.frame.clientWidth / 2 ? -Math.sign(shift) : 0;
    const next = clamp(this.index + step, [0, this.pictures.length - 1]);
    if (next === this.index) {
      this.settle(scale, this.lastMiddle, { x: speed.x * RUN, y: speed.y * RUN });
    }
    this.turnTo(next);
  }

  /** In pixels a millisecond, over the last tenth of a second. */
  private speedAt(time: number): Point {
    const recent = this.trail.filter((point) => time - point.time < 100);
    const [first, last] = [recent[0], recent.at(-1)];
    if (!first || !last || first.time === last.time) return { x: 0, y: 0 };
    const passed = last.time - first.time;
    return { x: (last.x - first.x) / passed, y: (last.y - first.y) / passed };
  }

  /** The picture glides to where it may stay: enlarged around a point, running on a little, within its edges. */
  private settle(scale: number, around: Point, run: Point = { x: 0, y: 0 }) {
    const { picture } = this;
    const slack = this.slack(scale);
    const factor = scale / picture.scale;
    const x = around.x + (picture.x - around.x) * factor + run.x;
    const y = around.y + (picture.y - around.y) * factor + run.y;
    picture.put({ scale, x: clamp(x, [-slack.x, slack.x]), y: clamp(y, [-slack.y, slack.y]) }, GLIDE);
  }
}
