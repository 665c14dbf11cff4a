import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { build, preview } from 'vite';
import { startSandbox } from '../../sandbox/startSandbox';
import { findChromium } from '../../scripts/chromium';
import { resolve, rolldownOptions, worklets } from '../../scripts/vite/reactNative.mts';
import { measureBotList } from './measureBotList';
import { scrollList } from './scrollList';
import { tellFrames } from './tellFrames';

const root = fileURLToPath(new URL('.', import.meta.url));
const target = fileURLToPath(new URL('../../dist/benchLists', import.meta.url));

const scroll = async (browser: Browser, address: string, row = /^C5$/): Promise<number[]> => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(address);
  await page.getByText(row).filter({ visible: true }).first().waitFor();
  const frames = await scrollList(page);
  await page.close();
  return frames;
};

/** Turns that two lists take: single runs of one and the same build differ by half. */
const turns = 5;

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
  const bare: number[] = [];
  const ours: number[] = [];
  for (let turn = 0; turn < turns; turn += 1) {
    bare.push(...(await scroll(browser, address)));
    ours.push(...(await scroll(browser, `${address}#kit`)));
  }
  const app = await startSandbox({ webRoot: 'dist/web' });
  const markets = await scroll(browser, `${app.origin}/market`, /^BTC/);
  const bots = await measureBotList(browser, app.origin);
  await Promise.all([browser.close(), server.close(), app.close()]);
  console.log(tellFrames('the markets list: a frame takes', markets));
  console.log(tellFrames('500 running bots: a frame takes', bots));
  console.log(
    `1,000 rows, in turns: ${tellFrames('a frame takes', ours)}; ${tellFrames('a bare list', bare)}`,
  );
};
