/** In milliseconds: a fling goes as far as its speed would in this time. */
const REACH = 300;
/** In milliseconds: the spring's pace, to a near row and after a fling. */
const QUICK = 70;
const SLOW = 170;
/** In rows per millisecond: slower looks still. */
const STILL = 0.0005;
/** In milliseconds: the fling's speed is measured over the last ones. */
const RECENT = 80;

const between = (low: number, value: number, high: number) => Math.max(low, Math.min(value, high));

/** The physics of a wheel picker: drag, fling with momentum, and a spring that stops it on a row. Positions are in rows. */
export class Spin {
  /** The index of the last row. */
  last = 0;
  /** Moved by the user, not by a new `index`: then the rows on the way are reported. */
  isByHand = false;
  onMove: () => void = () => {};
  onRest: (() => void) | undefined;
  private isHeld = false;
  private frame = 0;
  private speed = 0;
  /** The row on which it will stop. */
  private aim = 0;
  private trail: { time: number; place: number }[] = [];

  constructor(private place: number) {}

  /** The centre row. */
  get row(): number {
    return this.nearest(this.place);
  }

  /** The drawn position: beyond its ends it moves less (rubber band). */
  get shown(): number {
    const inside = between(0, this.place, Math.max(0, this.last));
    return inside + (this.place - inside) / 3;
  }

  /** On a touch. True when that has stopped the turning wheel. */
  hold(time: number): boolean {
    const wasTurning = Math.abs(this.speed) > STILL;
    this.stop();
    this.isHeld = true;
    this.isByHand = true;
    this.trail = [{ time, place: this.place }];
    return wasTurning;
  }

  drag(rows: number, time: number) {
    this.place += rows;
    this.trail.push({ time, place: this.place });
    this.onMove();
  }

  release(time: number) {
    this.isHeld = false;
    const start = this.trail.find((point) => time - point.time < RECENT);
    this.speed = start && time > start.time ? (this.place - start.place) / (time - start.time) : 0;
    const to = this.nearest(this.place + this.speed * REACH);
    if (to === this.row) return this.run(to, QUICK);
    // Flung against an end, it overshoots and comes back.
    this.run(to, between(QUICK, ((to - this.place) / this.speed) * (SLOW / REACH), SLOW));
  }

  /** For a mouse wheel or trackpad. */
  roll(rows: number) {
    this.isByHand = true;
    const aim = between(0, (this.frame ? this.aim : this.place) + between(-1, rows, 1), Math.max(0, this.last));
    this.run(this.nearest(aim), QUICK);
    this.aim = aim;
  }

  /** Turns to a row, unless a finger holds the wheel. */
  go(row: number) {
    if (this.isHeld) return;
    this.isByHand = false;
    this.run(row, matchMedia("(prefers-reduced-motion: reduce)").matches ? 1 : QUICK);
  }

  stop() {
    cancelAnimationFrame(this.frame);
    this.frame = 0;
    this.speed = 0;
  }

  private nearest(place: number): number {
    return between(0, Math.round(place), Math.max(0, this.last));
  }

  /** A critically damped spring. */
  private run(to: number, pace: number) {
    cancelAnimationFrame(this.frame);
    this.aim = to;
    const start = performance.now();
    const way = this.place - to;
    const push = this.speed + way / pace;
    const step = (now: number) => {
      const time = Math.max(0, now - start);
      const fade = Math.exp(-time / pace);
      const left = (way + push * time) * fade;
      const isThere = time > pace && Math.abs(left) < 0.004;
      this.place = isThere ? to : to + left;
      this.speed = isThere ? 0 : push * fade - left / pace;
      this.frame = isThere ? 0 : requestAnimationFrame(step);
      this.onMove();
      if (isThere) this.onRest?.();
    };
    this.frame = requestAnimationFrame(step);
  }
}
