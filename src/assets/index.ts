/// <reference types="vite/client" />

// Not inlined: the first screen would carry every icon of the app in its script.
const urls = import.meta.glob<string>("./**/*.{svg,png,gif,mp3,json}", {
  eager: true,
  query: "?url&no-inline",
  import: "default",
});

/** The bundled URL of a picture, sound or animation, named from the folder up: "assets/images/logo.svg". */
export function asset(path: string): string {
  const url = urls[path.replace(/^\/?assets\//, "./")];
  if (url === undefined && import.meta.env.DEV) throw new Error(`Unknown asset: ${path}`);
  return url ?? "";
}

const ahead: HTMLImageElement[] = [];

/** Fetches the small pictures before a screen asks for them, so that none is missing when the network is. */
export function fetchIcons() {
  for (const [name, url] of Object.entries(urls)) {
    if (!/\.svg$|collection|icon_map_(list|show)/.test(name)) continue;
    const picture = new Image();
    picture.src = url;
    ahead.push(picture); // held, or the browser would let it go
  }
}
