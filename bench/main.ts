import path from 'node:path';
import { gzipSync } from 'node:zlib';
import { type Browser, chromium, type Response } from 'playwright-core';
import { build } from 'vite';
import { environmentSecret } from '../sandbox/core/demoAccount';
import { startSandbox } from '../sandbox/startSandbox';
import { ensureChromium, findChromium } from '../scripts/chromium';
import { generateTexts } from '../scripts/texts';
import { measureIdlePages } from './idle/measureIdlePages';
import { measureLists } from './lists/measureLists';
import { measureInNode } from './measureInNode';
import { measureStart } from './phone/measureStart';
import { printResult } from './printResult';
import { bestOf } from './timesOf';
import { measureTyping } from './trade/measureTyping';

// Compares the first page of the app with an empty app that uses the same libraries. Both are built and loaded in this run. The
// other benchmarks follow at the end.

const rounds = 9;
/** Maximum time and size of the app's first load, relative to the empty app. */
const limit = 1.3;

/** `root` is the folder of the app's `index.html`. */
const buildApp = (root: string, target: string) =>
  build({
    root,
    configFile: 'vite.config.mts',
    logLevel: 'error',
    build: { outDir: path.resolve(target), emptyOutDir: true },
  });

interface Load {
  time: number;
  bytes: number;
}

/** Loads an app without cache. Returns the time until its first heading, in ms, and the gzipped size of its scripts. */
const load = async (browser: Browser, address: string): Promise<Load> => {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  const scripts = new Map<string, Response>();
  page.on('response', (response) => {
    if (response.request().resourceType() === 'script') scripts.set(response.url(), response);
  });
  await page.addInitScript(() => {
    new MutationObserver((_changes, observer) => {
      if (!document.querySelector('h1, [role=heading]')) return;
      performance.mark('first content');
      console.debug('first content');
      observer.disconnect();
    }).observe(document, { childList: true, subtree: true });
  });
  // Waits for a message: a script that looks for the heading would delay it.
  const hasContent = page.waitForEvent('console', (message) => message.text() === 'first content');
  await page.goto(address);
  await hasContent;
  const time = await page.evaluate(() => performance.getEntriesByName('first content')[0]?.startTime);
  // Ignore scripts that were requested after the first heading.
  const needed = await page.evaluate(
    (until) =>
      performance
        .getEntriesByType('resource')
        .filter(({ startTime }) => startTime < until)
        .map(({ name }) => name),
    time ?? 0,
  );
  const bodies = await Promise.all(needed.flatMap((url) => scripts.get(url)?.body() ?? []));
  await context.close();
  return { time: time ?? Number.NaN, bytes: bodies.reduce((sum, body) => sum + gzipSync(body).length, 0) };
};

await ensureChromium();
await generateTexts();
process.env.EXPO_PUBLIC_ENVIRONMENT_SECRET = environmentSecret;
await buildApp('.', 'dist/web');
await buildApp('bench/emptyApp', 'dist/emptyWeb');
const [app, empty] = await Promise.all([
  startSandbox({ webRoot: 'dist/web' }),
  startSandbox({ webRoot: 'dist/emptyWeb' }),
]);
const browser = await chromium.launch({ executablePath: findChromium() });
const loads: { app: Load; empty: Load }[] = [];
for (let round = 0; round <= rounds; round += 1)
  loads.push({ app: await load(browser, app.origin), empty: await load(browser, empty.origin) });
await Promise.all([browser.close(), app.close(), empty.close()]);

// The first round only warms up.
const results = loads.slice(1);
const compare = (name: string, unit: string, of: (one: Load) => number) => {
  const [ours, theirs] = [bestOf(results.map((m) => of(m.app))), bestOf(results.map((m) => of(m.empty)))];
  const detail = `${ours.toFixed(0)} ${unit}, empty app ${theirs.toFixed(0)} ${unit}`;
  printResult(name, ours / theirs, 'times as much', { atMost: limit }, detail);
};
compare('time to first content', 'ms', ({ time }) => time);
compare('first-load JavaScript', 'kB', ({ bytes }) => bytes / 1000);
// Each of these folders has a `measurements.ts`.
for (const folder of ['market', 'bots', 'futures', 'wallet']) await measureInNode(folder);
await measureLists();
await measureTyping();
await measureIdlePages();
await measureStart();
