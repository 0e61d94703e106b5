import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findChromium } from "./scripts/chromium.mjs";

const resolve = { alias: { "@": new URL("./src", import.meta.url).pathname } };
const define = { __APP_VERSION__: JSON.stringify("0.0.0") };

/** Logic runs in Node; a test that ends in ".view.test.tsx" runs in a real browser, 375 wide. */
export default defineConfig({
  test: {
    projects: [
      {
        plugins: [react()],
        resolve,
        define,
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
        define,
        optimizeDeps: { include: ["react-dom/client", "@base-ui/react/drawer", "@base-ui/react/dialog", "dayjs"] },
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
