import { fileURLToPath } from "node:url";
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { localBackend } from "./backend/vite_plugin.ts";
import {
  compressed,
  firstPictures,
  firstStyles,
  licences,
  lostScripts,
  readyOnArrival,
  wholeTown,
} from "./scripts/build_steps.ts";

const baseUi = ["collapsible", "drawer", "menu", "popover", "radio", "radio-group", "slider", "switch", "tabs"];

/** Made ready before the development server starts: a library that it finds later reloads the page under the user. */
export const prepared = [
  ...baseUi.map((part) => `@base-ui/react/${part}`),
  ...[
    "react-dom/client",
    "mobx",
    "mobx-react-lite",
    "dayjs",
    "d3-scale",
    "d3-shape",
    "gcoord",
    "leaflet",
    "lucide-react",
    "virtua",
  ],
];

/**
 * Scripts in the order in which a user needs them. Each takes along what its modules import and no earlier one has, so
 * that a page finds nearly everything there, and no phone fetches a hundred small files.
 */
const groups = [
  { name: "libraries", test: /node_modules/, tags: ["$initial" as const] },
  { name: "start", tags: ["$initial" as const] },
  { name: "home", test: /pages\/home\/home_binding|routes\/later_pages/ },
  { name: "sheets", test: /core\/sheet_frame|widgets\/(sheets|wheels|filter)\// },
];

export default defineConfig({
  plugins: [
    wholeTown,
    react(),
    tailwindcss(),
    firstPictures,
    firstStyles,
    lostScripts,
    readyOnArrival("index", "libraries", "home"),
    licences,
    compressed,
    localBackend(),
  ],
  resolve: { alias: { "@": fileURLToPath(new URL("./src", import.meta.url)) } },
  optimizeDeps: { include: prepared },
  build: {
    outDir: "dist/app",
    target: ["chrome111", "safari16.4"],
    chunkSizeWarningLimit: 900,
    rolldownOptions: { output: { codeSplitting: { groups } } },
  },
  server: { port: 5173 },
});
