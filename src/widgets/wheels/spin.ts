/** A throw carries as far as its speed would in this time, in milliseconds. */
const REACH = 300;
/** How soon the spring at the end of every movement closes in, in milliseconds: on a near row, and after a throw. */
const QUICK = 70;
const SLOW = 170;
/** Slower than this, in rows a millisecond, a wheel looks still. */
const STILL = 0.0005;
/** The finger's speed is its way in the last milliseconds before it lifts. */
const RECENT = 80;

const between = (low: number, value: number, high: number) => Math.max(low, Math.min(value, high));

/**
 * The movement of a wheel: it follows a finger, runs on when it is thrown, can be caught, and comes to rest on a row.
 * Places are counted in rows.
 */
export class Spin {
  /** The last row there is. */
  last = 0;
  /** The user turns it, so the rows on the way are the user's choice. */
  isByHand = false;
  onMove: () => void = () => {};
  onRest: (() => void) | undefined;
  private isHeld = false;
  private frame = 0;
  private speed = 0;
  /** Where it will come to rest. */
  private aim = 0;
  private trail: { time: number; place: number }[] = [];

  constructor(private place: number) {}

  /** The row on the centre line. */
  get row(): number {
    return this.nearest(this.place);
  }

  /** Where it is to be seen: past its ends it gives way only a little. */
  get shown(): number {
    const inside = between(0, this.place, Math.max(0, this.last));
    return inside + (this.place - inside) / 3;
  }

  /** A finger lies down. True when that has caught the wheel turning. */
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
    // Thrown against an end it arrives early, shoots past it and comes back.
    this.run(to, between(QUICK, ((to - this.place) / this.speed) * (SLOW / REACH), SLOW));
  }

  /** A notch of a mouse wheel turns it by one row; the small steps of a trackpad add up. */
  roll(rows: number) {
    this.isByHand = true;
    const aim = between(0, (this.frame ? this.aim : this.place) + between(-1, rows, 1), Math.max(0, this.last));
    this.run(this.nearest(aim), QUICK);
    this.aim = aim;
  }

  /** Glides to a row, unless a finger lies on the wheel: that has the last word. */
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

  /** A spring that does not swing: it takes over the speed and loses it on the way. */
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
