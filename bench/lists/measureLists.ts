import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { build, preview } from 'vite';
import { startSandbox } from '../../sandbox/startSandbox';
import { findChromium } from '../../scripts/chromium';
import { resolve, rolldownOptions, worklets } from '../../scripts/vite/reactNative.mts';
import { printResult } from '../printResult';
import { bestOf } from '../timesOf';
import { countLate, inFrames } from './inFrames';
import { measureBotList } from './measureBotList';
import { measureLeaving } from './measureLeaving';
import { type Scrolled, scrollList } from './scrollList';

const root = fileURLToPath(new URL('.', import.meta.url));
const target = fileURLToPath(new URL('../../dist/benchLists', import.meta.url));

/** Measures scrolling on a page. `row`: a text of the list, which shows that it has loaded. C5 is a coin in both test lists. */
const scroll = async (browser: Browser, address: string, row = /^C5$/): Promise<Scrolled> => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(address);
  await page.getByText(row).filter({ visible: true }).first().waitFor();
  const scrolled = await scrollList(page);
  await page.close();
  return scrolled;
};

const botList = '500 running bots';

/** Runs per list: single runs of the same build differ by up to half. */
const turns = 5;
/** Maximum duration of a frame, as a multiple of the bare list's. */
const maxDuration = 1.5;
/** Maximum CPU work, as a multiple of the bare list's. Lists with live prices reach 1.4 to 1.6. */
const maxWork = 1.75;
/** Both for bots, whose cards contain only the header while they scroll by. */
const maxForBots = 1.2;
/** Maximum share of frames that are late only in the list of bots: two of 1,250. */
const maxLateShare = 0.002;

const workOf = (runs: Scrolled[]) => bestOf(runs.map(({ work }) => work));
const timeOf = (runs: Scrolled[]) =>
  bestOf(runs.map(({ frames }) => frames.reduce((sum, time) => sum + time, 0) / frames.length));
const lateShareOf = (runs: Scrolled[]) => {
  const frames = runs.flatMap((run) => run.frames);
  return countLate(frames) / frames.length;
};
const framesOf = (runs: Scrolled[]) => inFrames(runs.flatMap(({ frames }) => frames));

/**
 * Compares scrolling in three lists (1,000 rows of the app's list component, the markets with live prices, 500 bots) with a bare
 * list of the same library, and measures leaving pages. The CPU is throttled to a quarter of its speed.
 */
export const measureLists = async () => {
  await build({
    root,
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    plugins: [worklets],
    resolve,
    define: {
      __DEV__: 'false',
      'process.env.EXPO_OS': '"web"',
      'process.env.NODE_ENV': '"production"',
      'process.env': '{}',
      global: 'globalThis',
    },
    build: { outDir: target, emptyOutDir: true, target: 'esnext', rolldownOptions },
  });
  const server = await preview({ root, configFile: false, build: { outDir: target }, preview: { port: 0 } });
  const address = server.resolvedUrls?.local[0] ?? '';
  const browser = await chromium.launch({ executablePath: findChromium() });
  // `bench/main.ts` has built the app there.
  const app = await startSandbox({ webRoot: 'dist/web' });
  const lists = {
    'a bare list': () => scroll(browser, address),
    // With "#kit", the page shows the app's list component.
    '1,000 rows': () => scroll(browser, `${address}#kit`),
    'the markets list': () => scroll(browser, `${app.origin}/market`, /^BTC/),
    [botList]: () => measureBotList(browser, app.origin),
  };
  const scrolled = new Map<string, Scrolled[]>(Object.keys(lists).map((name) => [name, []]));
  for (let turn = 0; turn < turns; turn += 1)
    for (const [name, measure] of Object.entries(lists)) scrolled.get(name)?.push(await measure());
  await measureLeaving(browser, app.origin);
  await Promise.all([browser.close(), server.close(), app.close()]);

  // The bare list is the first one.
  const [[, bare = []] = [], ...appLists] = scrolled;
  for (const [name, runs] of appLists) {
    const isBots = name === botList;
    const frames = `a frame takes ${framesOf(runs)}; of the bare list ${framesOf(bare)}`;
    printResult(
      `a frame of ${name}`,
      timeOf(runs) / timeOf(bare),
      'times as long',
      { atMost: isBots ? maxForBots : maxDuration },
      frames,
    );
    const [listWork, bareWork] = [workOf(runs), workOf(bare)];
    const work = `${listWork.toFixed(1)} ms, a bare list ${bareWork.toFixed(1)} ms`;
    printResult(
      'work for it',
      listWork / bareWork,
      'times as much',
      { atMost: isBots ? maxForBots : maxWork },
      work,
    );
    if (isBots) {
      const lateShare = lateShareOf(runs) - lateShareOf(bare);
      printResult('late frames', lateShare, 'of all more than in a bare list', { atMost: maxLateShare });
    }
  }
};
