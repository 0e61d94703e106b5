const workers = typeof window === "undefined" ? undefined : window.navigator.serviceWorker;

/** The service worker that this window has begun with: another one is that of a newer version. */
let own: ServiceWorker | null | undefined = workers?.controller;

/** The copy of the app on the phone, kept by the service worker: the app opens from it, also without a line. */
export const keptApp = {
  /** Fetches all files, once: later versions come by themselves. Some browsers keep nothing, such as in private windows. */
  async keep(): Promise<void> {
    const kept = await workers?.register("/service_worker.js").catch(() => undefined);
    own ??= kept?.active ?? kept?.installing;
  },
  /** Whether the next start has a newer one. Looks for one in any case. */
  async hasNewer(): Promise<boolean> {
    const kept = await workers?.getRegistration().catch(() => undefined);
    void kept?.update().catch(() => {});
    return !!kept?.active && kept.active !== own;
  },
};
