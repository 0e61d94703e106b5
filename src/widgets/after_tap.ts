/** A choice after a tap on an item: what was chosen goes, anything else comes while there is room. Null when it is full. */
export function afterTap<T>(
  chosen: readonly T[],
  item: T,
  most: number,
  keyOf: (item: T) => unknown = (item) => item,
): T[] | null {
  const others = chosen.filter((other) => keyOf(other) !== keyOf(item));
  if (others.length < chosen.length) return others;
  return chosen.length < most ? [...chosen, item] : null;
}
