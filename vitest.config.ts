import "./backend/server/beijing.ts";
import "./scripts/sample_town.mjs";
import { fileURLToPath } from "node:url";
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findChromium } from "./scripts/chromium.mjs";
import { prepared } from "./vite.config.ts";

const src = fileURLToPath(new URL("./src", import.meta.url));
const resolve = { alias: { "@": src } };
const withoutPictures = { alias: { "@/assets/addresses": `${src}/testing/picture_names.ts`, "@": src } };

const shared = {
  setupFiles: "src/testing/console_errors.ts",
  // For a machine that has other things to do.
  testTimeout: 120_000,
  hookTimeout: 120_000,
  expect: { poll: { timeout: 10_000 } },
};

/** Logic runs in Node; a test that ends in ".view.test.tsx" runs in a real browser, 375 wide. */
export default defineConfig({
  test: {
    reporters: "minimal", // what has failed, and the totals
    projects: [
      {
        plugins: [react()],
        resolve: withoutPictures,
        test: {
          name: "logic",
          ...shared,
          include: ["{src,backend}/**/*.test.{ts,tsx}"],
          exclude: ["**/*.view.test.tsx"],
          environment: "node",
          globalSetup: "backend/testing_world.ts",
        },
      },
      {
        plugins: [react(), tailwindcss()],
        resolve,
        optimizeDeps: { include: prepared },
        test: {
          name: "views",
          ...shared,
          retry: 1, // a machine that stands still for a moment turns one gesture into another
          clearMocks: true,
          include: ["src/**/*.view.test.tsx"],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: { executablePath: findChromium(), args: ["--use-fake-device-for-media-stream"] },
              contextOptions: { hasTouch: true, permissions: ["microphone"], timezoneId: process.env.TZ },
            }),
            instances: [{ browser: "chromium", viewport: { width: 375, height: 812 } }],
          },
        },
      },
    ],
  },
});
