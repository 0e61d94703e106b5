/** A server that others reach signs nobody in by a stand-in's word, so the app offers none there. */
export const isForThisMachine =
  typeof location === "undefined" || /^(localhost|127(\.\d+){3}|\[::1\])$/.test(location.hostname);
