import { defineConfig } from "playwright/test";
import { findChromium } from "./scripts/chromium.mjs";

const port = 5199;

export default defineConfig({
  testDir: "e2e",
  testMatch: "*.road.ts",
  outputDir: "test-results",
  timeout: 300_000, // for a machine that has other things to do
  expect: { timeout: 30_000 },
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
    locale: "zh-CN",
    actionTimeout: 30_000,
    permissions: ["microphone"],
    launchOptions: { executablePath: findChromium(), args: ["--use-fake-device-for-media-stream"] },
  },
  // A world of its own, made anew: the road starts where a first user would.
  webServer: {
    command: `npx vite preview --port ${port} --strictPort`,
    port,
    env: { LOCAL_DATA: `test-results/world-${Date.now()}` },
    reuseExistingServer: false,
  },
});
