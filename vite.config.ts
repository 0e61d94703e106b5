import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig, type Plugin } from "vite";
import { localBackend } from "./backend/vite_plugin.ts";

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
    "leaflet",
    "lucide-react",
    "virtua",
  ],
];

/** Moves the styles below the picture in index.html, which is then seen before they have come. */
const stylesLast: Plugin = {
  name: "styles-last",
  transformIndexHtml: {
    order: "post",
    handler(html) {
      const styles = html.match(/<link rel="stylesheet"[^>]*>/g) ?? [];
      return styles.reduce((rest, link) => rest.replace(link, "").replace("</body>", `${link}\n  </body>`), html);
    },
  },
};

export default defineConfig({
  plugins: [react(), tailwindcss(), stylesLast, localBackend()],
  resolve: { alias: { "@": new URL("./src", import.meta.url).pathname } },
  optimizeDeps: { include: prepared },
  build: { target: ["chrome111", "safari16.4"], chunkSizeWarningLimit: 900 },
  server: { port: 5173 },
  preview: { port: 5173 },
});
