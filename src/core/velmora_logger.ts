/** Debug notes; a release build drops them. No bodies, addresses with queries or credentials ever go in. */
export const VelmoraLog = {
  d(...message: unknown[]) {
    if (import.meta.env?.DEV && import.meta.env.MODE !== "test") console.debug(...message);
  },
  /** A slip of the app's own; also noted in a release build. */
  e: (error: unknown) => console.error(error),
};
