/** The log. Never log request bodies, query strings or credentials. */
export const VelmoraLog = {
  /** Debug; not in a release build. */
  d(...message: unknown[]) {
    if (import.meta.env?.DEV && import.meta.env.MODE !== "test") console.debug(...message);
  },
  /** Errors, also in a release build. */
  e: (error: unknown) => console.error(error),
};
