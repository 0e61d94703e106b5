/** An offer holds for so long, in milliseconds. After that whoever has accepted it works there, and nobody else can. */
export const BEGINS_WITHIN = 90 * 86_400_000;
