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
