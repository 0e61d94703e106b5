import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findChromium } from "./scripts/chromium.mjs";

const resolve = { alias: { "@": new URL("./src", import.meta.url).pathname } };

const baseUi = ["collapsible", "dialog", "drawer", "menu", "radio", "radio-group", "slider", "switch", "tabs"].map(
  (part) => `@base-ui/react/${part}`,
);

/** Logic runs in Node; a test that ends in ".view.test.tsx" runs in a real browser, 375 wide. */
export default defineConfig({
  test: {
    projects: [
      {
        plugins: [react()],
        resolve,
        test: {
          name: "logic",
          include: ["{src,backend}/**/*.test.{ts,tsx}"],
          exclude: ["**/*.view.test.tsx"],
          environment: "node",
        },
      },
      {
        plugins: [react(), tailwindcss()],
        resolve,
        // Named here, they are prepared before the first test; one found later would reload the page under it.
        optimizeDeps: { include: ["react-dom/client", "dayjs", "virtua", ...baseUi] },
        test: {
          name: "views",
          include: ["src/**/*.view.test.tsx"],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: { executablePath: findChromium() },
              contextOptions: { hasTouch: true },
            }),
            instances: [{ browser: "chromium", viewport: { width: 375, height: 812 } }],
          },
        },
      },
    ],
  },
});
