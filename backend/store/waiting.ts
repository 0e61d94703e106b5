/** Those who wait for what one has at a time. Whoever has brought much waits for it alone: all who have brought some take turns. */
export class Waiting {
  private readonly all = new Map<number | string, (() => void)[]>();

  /** How many have brought something. */
  get size(): number {
    return this.all.size;
  }

  /** Resolves once it is their turn. */
  join(who: number | string, add: "push" | "unshift" = "push"): Promise<void> {
    return new Promise((begin) => {
      const theirs = this.all.get(who) ?? [];
      theirs[add](begin);
      this.all.set(who, theirs);
    });
  }

  next(): { who: number | string; begin: () => void } | undefined {
    for (const [who, [begin, ...later]] of this.all) {
      this.all.delete(who);
      if (later.length > 0) this.all.set(who, later); // behind all others
      return { who, begin: begin! };
    }
  }
}
