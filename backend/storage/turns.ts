import { FairQueue } from "../store/fair_queue.ts";

const AT_ONCE = 2;

/** For whatever opens uploaded files: one of each sender at a time, so that whoever sends what takes long delays only their own. */
export class Turns {
  private readonly queue = new FairQueue();
  private readonly busy = new Set<number | string>();

  async of<T>(owner: number, work: () => Promise<T>): Promise<T> {
    const isNext = this.queue.join(owner);
    if (this.busy.size < AT_ONCE) this.begin(this.queue.next(this.busy));
    await isNext;
    try {
      return await work();
    } finally {
      const others = this.queue.next(this.busy);
      this.busy.delete(owner);
      this.begin(others ?? this.queue.next(this.busy));
    }
  }

  private begin(next: ReturnType<FairQueue["next"]>): void {
    if (!next) return;
    this.busy.add(next.who);
    next.begin();
  }
}
