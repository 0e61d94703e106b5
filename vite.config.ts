import { fileURLToPath } from "node:url";
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { localBackend } from "./backend/vite_plugin.ts";
import {
  compressed,
  earliest,
  firstPictures,
  firstStyles,
  isIn,
  licences,
  lostScripts,
  nothingLost,
  readyOnArrival,
  serviceWorker,
  wholeTown,
} from "./scripts/build_steps.ts";

const baseUi = ["collapsible", "drawer", "menu", "popover", "radio", "radio-group", "slider", "switch", "tabs"];

/** Made ready before the development server starts: a library that it finds later reloads the page under the user. */
export const prepared = [
  ...baseUi.map((part) => `@base-ui/react/${part}`),
  "react-dom/client",
  "mobx",
  "mobx-react-lite",
  "d3-scale",
  "d3-shape",
  "gcoord",
  "leaflet",
  "lucide-react",
  "virtua",
];

/**
 * Scripts in the order in which a user needs them. Each takes along what its modules import and no earlier one has, so
 * that a page finds nearly everything there, and no phone fetches a hundred small files. From "details" on they are what
 * home fetches once it stands; any other page has a script of its own, and shares the last one.
 */
const scripts = {
  first_rows: ["home/first_rows"],
  home: ["home/home_view", "routes/later_pages", "apis/message_api"],
  details: ["post_detail_view", "position_info_view"],
  sheets: ["frames/sheet_frame", "widgets/sheets", "widgets/wheels", "widgets/filter"],
  chats: ["chat_view", "conversation_view", "nav_message_view"],
  job_seeker: [
    "job_company_search_view",
    "job_expect_manager_view",
    "city_list_view",
    "recruitment_map_view",
    "rsume_online_view",
    "resume_score_view",
    "job_hunter/me/me_view",
  ],
  recruiter: ["nav_search_view", "nav_me_view", "publish_post_list_view"],
};

const groups = [
  { name: "preload", test: isIn(["src/preload"]) },
  { name: "libraries", test: /node_modules/, tags: ["$initial" as const] },
  { name: "start", tags: ["$initial" as const] },
  ...Object.entries(scripts).map(([name, places]) => ({ name, test: isIn(places) })),
  { name: "shared", test: /src\/|lucide/, minShareCount: 3, maxModuleSize: 5000 },
];

export default defineConfig({
  plugins: [
    wholeTown,
    react(),
    tailwindcss(),
    firstPictures,
    firstStyles,
    earliest("preload"),
    lostScripts,
    readyOnArrival("index", "libraries", "home"),
    nothingLost(Object.values(scripts).flat()),
    licences,
    serviceWorker,
    compressed,
    localBackend(),
  ],
  resolve: { alias: { "@": fileURLToPath(new URL("./src", import.meta.url)) } },
  optimizeDeps: { include: prepared },
  build: {
    outDir: "dist/app",
    target: ["chrome111", "safari16.4"],
    chunkSizeWarningLimit: 900,
    rolldownOptions: {
      output: { codeSplitting: { groups } },
      checks: { ineffectiveDynamicImport: false }, // home shows some of the pages in its tabs
    },
  },
  server: { port: Number(process.env.PORT) || 5173 },
});
