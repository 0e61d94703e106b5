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
 * that a page finds nearly everything there, and no phone fetches a hundred small files. From "details" on they are what
 * home fetches once it stands; any other page has a script of its own, and shares the last one.
 */
const groups = [
  { name: "libraries", test: /node_modules/, tags: ["$initial" as const] },
  { name: "start", tags: ["$initial" as const] },
  { name: "first_rows", test: /pages\/home\/first_rows/ },
  { name: "home", test: /pages\/home\/home_binding|routes\/later_pages|apis\/message_api/ },
  { name: "details", test: /\/(post_detail|position_info)_binding/ },
  { name: "sheets", test: /core\/sheet_frame|widgets\/(sheets|wheels|filter)\// },
  { name: "chats", test: /\/(chat|conversation|nav_message)_binding/ },
  {
    name: "job_seeker",
    test: /\/(job_company_search|job_expect_manager|city_list|recruitment_map|rsume_online|resume_score)_binding|job_hunter\/me\/me_view/,
  },
  { name: "recruiter", test: /\/(nav_search|nav_me|publish_post_list)_binding/ },
  { name: "shared", test: /src\/|lucide/, minShareCount: 3, maxModuleSize: 5000 },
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
  server: { port: Number(process.env.PORT) || 5173 },
});
