import { defineConfig } from '@playwright/test';
import { findChromium } from './tools/chromium.mjs';

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/build.ts',
  timeout: 120_000,
  expect: { timeout: 30_000 },
  workers: 4,
  fullyParallel: true,
  reporter: 'list',
  outputDir: process.env.JOURNEYS_FOLDER ? `${process.env.JOURNEYS_FOLDER}-results` : 'dist-journeys/results',
  use: {
    viewport: { width: 390, height: 844 },
    locale: 'fr-FR',
    // A trace nearly doubles the CPU time. To record one, run the failed test with `--trace retain-on-failure`.
    screenshot: 'only-on-failure',
    permissions: ['camera', 'microphone', 'clipboard-read', 'clipboard-write', 'notifications'],
    launchOptions: {
      executablePath: await findChromium(),
      // Without a graphics card, drawing by the CPU is faster than simulating one.
      args: ['--disable-gpu', '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    },
  },
});
