/** Letters, and those that stand side by side; C++ is one. */
const partsOf = (text: string) =>
  new Set((text.match(/[a-z+#.]+|./gu) ?? []).flatMap((letter, at, all) => [letter, letter + (all[at + 1] ?? "")]));

/** Finds things by names that are like what is said, though nothing is called so: 教小孩画画 is like 教画画. */
export class Likeness<T> {
  private readonly names: readonly { of: T; weight: number }[];
  private readonly having = new Map<string, number[]>();
  private readonly count: number;

  constructor(named: ReadonlyMap<T, Iterable<string>>) {
    const all = [...named].flatMap(([of, names]) => Array.from(names, (name) => ({ of, parts: partsOf(name) })));
    this.count = all.length;
    for (const [nth, { parts }] of all.entries())
      for (const part of parts) {
        const having = this.having.get(part);
        if (having) having.push(nth);
        else this.having.set(part, [nth]);
      }
    this.names = all.map(({ of, parts }) => ({ of, weight: this.weigh(parts) }));
  }

  /** What few names have tells more. */
  private weightOf = (part: string) => Math.log(1 + this.count / (this.having.get(part)?.length ?? 1));
  private weigh = (parts: Iterable<string>) => Array.from(parts, this.weightOf).reduce((sum, one) => sum + one, 0);

  /** How much of a text and of its likeliest name both have, up to 1; the likeliest first. */
  to(text: string): Map<T, number> {
    const parts = partsOf(text);
    const weight = this.weigh(parts);
    const shared = new Map<number, number>();
    for (const part of parts)
      for (const nth of this.having.get(part) ?? []) shared.set(nth, (shared.get(nth) ?? 0) + this.weightOf(part));
    const likest = new Map<T, number>();
    for (const [nth, both] of shared) {
      const name = this.names[nth]!;
      const likeness = (2 * both) / (weight + name.weight);
      if (likeness > (likest.get(name.of) ?? 0)) likest.set(name.of, likeness);
    }
    return new Map([...likest].sort(([, a], [, b]) => b - a));
  }
}
