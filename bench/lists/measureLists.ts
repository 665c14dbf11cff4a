import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { build, preview } from 'vite';
import { startSandbox } from '../../sandbox/startSandbox';
import { findChromium } from '../../scripts/chromium';
import { resolve, rolldownOptions, worklets } from '../../scripts/vite/reactNative.mts';
import { tell } from '../tell';
import { bestOf } from '../timesOf';
import { inFrames } from './inFrames';
import { measureBotList } from './measureBotList';
import { measureLeaving } from './measureLeaving';
import { type Scrolled, scrollList } from './scrollList';

const root = fileURLToPath(new URL('.', import.meta.url));
const target = fileURLToPath(new URL('../../dist/benchLists', import.meta.url));

const scroll = async (browser: Browser, address: string, row = /^C5$/): Promise<Scrolled> => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(address);
  await page.getByText(row).filter({ visible: true }).first().waitFor();
  const scrolled = await scrollList(page);
  await page.close();
  return scrolled;
};

/** Turns that the lists take: single runs of one and the same build differ by half. */
const turns = 5;
/** How long a frame may take beside one of a bare list: this is what fingers feel. */
const longest = 1.5;
/** What the page may work for it. Lists with live prices stand between 1.4 and 1.6; beyond this limit they have become heavier. */
const mostWork = 1.75;

const workOf = (runs: Scrolled[]) => bestOf(runs.map(({ work }) => work));
const timeOf = (runs: Scrolled[]) =>
  bestOf(runs.map(({ frames }) => frames.reduce((sum, time) => sum + time, 0) / frames.length));
const framesOf = (runs: Scrolled[]) => inFrames(runs.flatMap(({ frames }) => frames));

/**
 * Frames of the kit's list with 1,000 rows and of the built app's markets list with its live prices, beside a bare list
 * of the same library with plain buttons; the processor at a quarter of its speed.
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
  const app = await startSandbox({ webRoot: 'dist/web' });
  const lists = {
    'a bare list': () => scroll(browser, address),
    '1,000 rows': () => scroll(browser, `${address}#kit`),
    'the markets list': () => scroll(browser, `${app.origin}/market`, /^BTC/),
    '500 running bots': () => measureBotList(browser, app.origin),
  };
  const scrolled = new Map<string, Scrolled[]>(Object.keys(lists).map((name) => [name, []]));
  for (let turn = 0; turn < turns; turn += 1)
    for (const [name, measure] of Object.entries(lists)) scrolled.get(name)?.push(await measure());
  await measureLeaving(browser, app.origin);
  await Promise.all([browser.close(), server.close(), app.close()]);

  const [[, bare = []] = [], ...lively] = scrolled;
  for (const [name, runs] of lively) {
    const frames = `a frame takes ${framesOf(runs)}; of the bare list ${framesOf(bare)}`;
    tell(`a frame of ${name}`, timeOf(runs) / timeOf(bare), 'times as long', { atMost: longest }, frames);
    const [ours, theirs] = [workOf(runs), workOf(bare)];
    const work = `${ours.toFixed(1)} ms, a bare list ${theirs.toFixed(1)} ms`;
    tell('work for it', ours / theirs, 'times as much', { atMost: mostWork }, work);
  }
};
