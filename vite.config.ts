import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { localBackend } from "./backend/vite_plugin.ts";

const baseUi = ["collapsible", "dialog", "drawer", "menu", "radio", "radio-group", "slider", "switch", "tabs"];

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
    "leaflet",
    "lucide-react",
    "virtua",
  ],
];

export default defineConfig({
  plugins: [react(), tailwindcss(), localBackend()],
  resolve: { alias: { "@": new URL("./src", import.meta.url).pathname } },
  optimizeDeps: { include: prepared },
  build: { target: "es2022", chunkSizeWarningLimit: 900 },
  server: { port: 5173 },
  preview: { port: 5173 },
});
