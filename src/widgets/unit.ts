/** A size of the drawing, for a style. */
export const unit = (size: number) => `calc(${size} * var(--spacing))`;

/** The same where a size may be left out. */
export const unitOr = (size: number | undefined) => (size === undefined ? undefined : unit(size));

/** A share of the height that is to be seen, beside the phone's keyboard too. */
export const percentSeen = (share: number) => `calc(${share} * var(--seen))`;

/** One pixel of the drawing in pixels of this screen, for gestures. */
export const unitPixels = () => Math.min(innerWidth, 430) / 375;
