/** As people read it: tens of metres, then kilometres. */
export function distanceText(metres: number): string {
  const tens = Math.max(1, Math.round(metres / 10));
  return tens < 100 ? `${tens}0m` : `${(metres / 1000).toFixed(1)}km`;
}
