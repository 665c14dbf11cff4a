import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { afterAll, beforeAll, expect } from 'vitest';
import { type Sandbox, startSandbox } from '../sandbox/startSandbox';
import { findChromium } from '../scripts/chromium';

interface App {
  page: Page;
  sandbox: Sandbox;
}

/**
 * The built app on a phone-size page, served by a sandbox exchange of its own. Each journey of a file gets a fresh
 * page; what the page threw fails the journey.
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
    journey: (app: App) => Promise<void>,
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
    // Journeys press faster than people: like a keyboard's, their presses have no place, unless they are about taps.
    if (!isTapped)
      await context.addInitScript(() => {
        for (const side of ['pageX', 'pageY'])
          Object.defineProperty(MouseEvent.prototype, side, { get: () => 0 });
      });
    // Whoever has been told where their stop-limit orders are goes straight to the bots.
    await context.addInitScript(() => {
      // Frames of strangers keep nothing.
      if (window === window.top && location.protocol.startsWith('http'))
        localStorage.setItem('local/KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true');
    });
    const page = await context.newPage();
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    page.setDefaultTimeout(30_000);
    try {
      await page.goto(path);
      await journey({ page, sandbox });
    } catch (error) {
      // What stood on the page tells more than the step that waited in vain.
      console.error(page.url(), await page.locator('body').innerText());
      throw error;
    } finally {
      await context.close();
      // Told even when a step failed: what the page threw is the reason.
      expect(errors).toEqual([]);
    }
  };
};
