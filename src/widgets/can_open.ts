const TIMEOUT = 15_000;

/** Whether there is anything at an address of the web: a frame doesn't tell, and shows the browser's own words. */
export async function canOpen(url: string): Promise<boolean> {
  const signal = AbortSignal.timeout(TIMEOUT);
  const reply = await fetch(url, { method: "HEAD", mode: "no-cors", credentials: "omit", signal }).catch(() => null);
  return !!reply && (reply.ok || reply.type === "opaque");
}
