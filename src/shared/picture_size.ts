/**
 * What a picture may have, in pixels. Its shorter side is as long as a paper needs to be read, the longer one as an iPhone's canvas
 * holds beside it: so a long screenshot stays readable.
 */
export const LARGEST = { side: 2000, length: 8000 };

export const isTooLarge = ({ width, height }: { width: number; height: number }): boolean =>
  Math.min(width, height) > LARGEST.side || Math.max(width, height) > LARGEST.length;
