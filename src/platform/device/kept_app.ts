const workers = typeof window === "undefined" ? undefined : window.navigator.serviceWorker;

/** The copy of the app on the phone, kept by the service worker: the app opens from it, also without a line. */
export const keptApp = {
  /** Fetches all files, once: later versions come by themselves. Some browsers keep nothing, such as in private windows. */
  async keep(): Promise<void> {
    await workers?.register("/service_worker.js").catch(() => {});
  },
  /** Whether a newer one lies beside it. Looks for one in any case. */
  async hasNewer(): Promise<boolean> {
    const kept = await workers?.getRegistration().catch(() => undefined);
    void kept?.update().catch(() => {});
    return !!kept?.waiting;
  },
  /** The next start comes from the server. */
  async forget(): Promise<void> {
    await (await workers?.getRegistration().catch(() => undefined))?.unregister();
  },
};
