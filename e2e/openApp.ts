import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { afterAll, beforeAll, expect } from 'vitest';
import { type Sandbox, startSandbox } from '../sandbox/startSandbox';
import { findChromium } from '../scripts/chromium';

interface App {
  page: Page;
  sandbox: Sandbox;
}

/**
 * Serves the built app from a sandbox exchange, one for each test file. Returns a function that runs a test on a new page of
 * phone size. The test fails if the page throws an error. Users, balances, bots and their leaders come from the sandbox's demo
 * data.
 */
export const setUpApp = () => {
  let sandbox: Sandbox;
  let browser: Awaited<ReturnType<typeof chromium.launch>>;
  beforeAll(async () => {
    sandbox = await startSandbox({ webRoot: 'dist/web' });
    browser = await chromium.launch({
      executablePath: findChromium(),
      args: ['--disable-background-networking', '--disable-component-update'],
    });
  });
  afterAll(async () => {
    await browser.close();
    await sandbox.close();
  });

  return async (
    runTest: (app: App) => Promise<void>,
    /** `isTapped`: clicks count as taps, so the app ignores a fast second one. */
    options: BrowserContextOptions & { path?: string; isTapped?: boolean } = {},
  ) => {
    const { path = '/', isTapped = false, ...contextOptions } = options;
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      hasTouch: true,
      baseURL: sandbox.origin,
      ...contextOptions,
    });
    // Tests click faster than users, whose second tap at the same position the app ignores for a moment. Clicks without a
    // position count as key presses, which are never ignored.
    if (!isTapped)
      await context.addInitScript(() => {
        for (const coordinate of ['pageX', 'pageY'])
          Object.defineProperty(MouseEvent.prototype, coordinate, { get: () => 0 });
      });
    // Skips the notice that stop-limit orders have moved to the bots.
    await context.addInitScript(() => {
      // Frames of other sites have no access to storage.
      if (window === window.top && location.protocol.startsWith('http'))
        localStorage.setItem('local/KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
    });
    const page = await context.newPage();
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    page.setDefaultTimeout(30_000);
    try {
      await page.goto(path);
      await runTest({ page, sandbox });
    } catch (error) {
      // The text of the page explains more than the step that timed out.
      console.error(page.url(), await page.locator('body').innerText());
      throw error;
    } finally {
      await context.close();
      // Checked even after a failed step, as an error of the page may have caused it.
      expect(errors).toEqual([]);
    }
  };
};
