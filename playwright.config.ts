import "./backend/server/beijing.ts";
import "./scripts/sample_town.mjs";
import { defineConfig } from "playwright/test";
import { findChromium } from "./scripts/chromium.mjs";

process.env.DESK_KEY ??= "the roads' own";

export default defineConfig({
  testDir: "e2e",
  // The storm comes after the roads, which would take the machine from it.
  projects: [
    { name: "roads", testMatch: "*.road.ts", testIgnore: "storm*" },
    { name: "storm", testMatch: "storm.road.ts", dependencies: ["roads"] },
  ],
  retries: 1, // what a busy machine upsets; the report calls it flaky
  reporter: "dot",
  outputDir: "test-results",
  timeout: 300_000, // for a machine that has other things to do
  expect: { timeout: 30_000 },
  use: {
    baseURL: `http://localhost:${process.env.APP_PORT}`,
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
    locale: "zh-CN",
    timezoneId: "America/New_York", // whose phones show the town's time all the same
    actionTimeout: 30_000,
    permissions: ["microphone"],
    launchOptions: { executablePath: findChromium(), args: ["--use-fake-device-for-media-stream"] },
  },
  // The app as it is now, in a folder of its own: "dist" may hold another town. Its world is made anew: the road starts where a
  // first user would. Any free port will do.
  webServer: {
    command: "node scripts/run.mjs build dist-of-tests && node dist-of-tests/server.mjs --local",
    timeout: 300_000,
    env: { PORT: "0", LOCAL_DATA: `test-results/world-${Date.now()}` },
    wait: { stdout: /localhost:(?<app_port>\d+)/ },
  },
});
