/// <reference types="vite/client" />

// Not inlined: the first screen would carry every icon of the app in its script.
const urls = import.meta.glob<string>("./**/*.{svg,png,gif,mp3,json}", {
  eager: true,
  query: "?url&no-inline",
  import: "default",
});

// These stand in for what cannot be loaded, when they could not be loaded either.
const carried = import.meta.glob<string>(["./images/no_data_2.svg", "./images/default_*.svg"], {
  eager: true,
  query: "?inline",
  import: "default",
});

/** The bundled URL of a picture, sound or animation, named from the folder up: "assets/images/logo.svg". */
export function asset(path: string): string {
  const name = path.replace(/^\/?assets\//, "./");
  const url = carried[name] ?? urls[name];
  if (url === undefined && import.meta.env.DEV) throw new Error(`Unknown asset: ${path}`);
  return url ?? "";
}
