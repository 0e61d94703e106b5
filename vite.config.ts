import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { localBackend } from "./backend/vite_plugin.ts";

export default defineConfig({
  plugins: [react(), tailwindcss(), localBackend()],
  resolve: { alias: { "@": new URL("./src", import.meta.url).pathname } },
  build: { target: "es2022", chunkSizeWarningLimit: 900 },
  server: { port: 5173 },
  preview: { port: 5173 },
});
