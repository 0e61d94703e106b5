/** A queue that takes turns between clients (round robin): one with many requests delays only their own. */
export class FairQueue {
  private readonly all = new Map<number | string, (() => void)[]>();

  /** How many clients wait. */
  get size(): number {
    return this.all.size;
  }

  /** Resolves once it is their turn. Fails, and forgets them, if they have `gone` before. */
  join(who: number | string, add: "push" | "unshift" = "push", gone?: AbortSignal): Promise<void> {
    return new Promise((begin, fail) => {
      gone?.throwIfAborted();
      const theirs = this.all.get(who) ?? [];
      theirs[add](begin);
      this.all.set(who, theirs);
      gone?.addEventListener("abort", () => {
        const left = this.all.get(who)?.filter((one) => one !== begin) ?? [];
        if (left.length > 0) this.all.set(who, left);
        else this.all.delete(who);
        fail(gone.reason);
      });
    });
  }

  /** Whoever is `busy` waits on. */
  next(busy?: ReadonlySet<number | string>): { who: number | string; begin: () => void } | undefined {
    for (const [who, [begin, ...later]] of this.all) {
      if (busy?.has(who)) continue;
      this.all.delete(who);
      if (later.length > 0) this.all.set(who, later); // behind all others
      return { who, begin: begin! };
    }
  }
}

/** For whatever opens uploaded files: two at a time, and one of each sender, so that whoever sends what takes long delays only their own. */
export class Turns {
  private readonly queue = new FairQueue();
  private readonly busy = new Set<number | string>();

  async of<T>(owner: number, work: () => Promise<T>): Promise<T> {
    const isNext = this.queue.join(owner);
    if (this.busy.size < 2) this.begin(this.queue.next(this.busy));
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
