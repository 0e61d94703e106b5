/// <reference types="vite/client" />

// The icons are part of the script: none is missing when the network is.
const icons = import.meta.glob<string>(["./**/*.svg", "./images/{collection*,icon_map_list,icon_map_show}.png"], {
  eager: true,
  query: "?inline",
  import: "default",
});

// Not inlined: the first screen would carry every picture of the app.
const files = import.meta.glob<string>("./**/*.{png,gif,mp3,json}", {
  eager: true,
  query: "?url&no-inline",
  import: "default",
});

/** The bundled URL of a picture, sound or animation, named from the folder up: "assets/images/logo.svg". */
export function asset(path: string): string {
  const name = path.replace(/^\/?assets\//, "./");
  const url = icons[name] ?? files[name];
  if (url === undefined && import.meta.env.DEV) throw new Error(`Unknown asset: ${path}`);
  return url ?? "";
}
