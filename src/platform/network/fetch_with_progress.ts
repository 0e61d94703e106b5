/** `fetch` with upload progress, which only XMLHttpRequest reports. */
export async function fetchWithProgress(request: Request, onSent: (part: number) => void): Promise<Response> {
  const { method, url, headers, signal } = request;
  const body = await request.blob();
  // The signal may have ended while the body was read. Its "abort" event would then be over before
  // the listener below exists, and the request would go out regardless.
  signal.throwIfAborted();
  return new Promise((resolve, reject) => {
    const asked = new XMLHttpRequest();
    asked.open(method, url);
    for (const [name, value] of headers) asked.setRequestHeader(name, value);
    asked.upload.onprogress = ({ loaded, total }) => onSent(loaded / total);
    asked.onload = () => resolve(new Response(asked.response, { status: asked.status }));
    asked.onerror = () => reject(new TypeError("The request did not get through"));
    asked.onabort = () => reject(signal.reason);
    // `abort()` sets off `onabort`, which rejects with the signal's own reason.
    signal.addEventListener("abort", () => asked.abort());
    asked.send(body);
  });
}
