import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { build, preview } from 'vite';
import { startSandbox } from '../../sandbox/startSandbox';
import { findChromium } from '../../scripts/chromium';
import { resolve, rolldownOptions, worklets } from '../../scripts/vite/reactNative.mts';

const root = fileURLToPath(new URL('.', import.meta.url));
const target = fileURLToPath(new URL('../../dist/benchLists', import.meta.url));
const longestFrame = 50;

/** Scrolls once through all rows on a slow machine, and returns how long each frame took. */
const scroll = async (browser: Browser, address: string, row = /^C5$/): Promise<number[]> => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(address);
  await page.getByText(row).filter({ visible: true }).first().waitFor();
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await page.waitForTimeout(500);
  const frames = await page.evaluate(async () => {
    const list = [...document.querySelectorAll('*')].find(
      (view) => view.scrollHeight > 50_000 && view.clientHeight < 1000,
    );
    if (!list) throw new Error('There is no list to scroll.');
    const times: number[] = [];
    let last = await new Promise(requestAnimationFrame);
    for (let before = -1; list.scrollTop !== before;) {
      before = list.scrollTop;
      list.scrollTop += 160;
      const now = await new Promise(requestAnimationFrame);
      times.push(now - last);
      last = now;
    }
    return times;
  });
  await page.close();
  return frames;
};

const tell = (name: string, frames: number[]) => {
  const sorted = frames.toSorted((a, b) => a - b);
  const at = (share: number) => (sorted[Math.floor(share * (sorted.length - 1))] ?? Number.NaN).toFixed(0);
  const late = frames.filter((time) => time > longestFrame).length;
  return `${name} ${at(0.5)} ms, longest ${at(1)} ms, ${late} of ${frames.length} over ${longestFrame} ms`;
};

/**
 * Frames of the kit's list with 2,000 rows and of the built app's markets list with its live prices, beside a bare list
 * of the same library; the processor at a quarter of its speed.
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
  const bare = await scroll(browser, address);
  const ours = await scroll(browser, `${address}#kit`);
  const app = await startSandbox({ webRoot: 'dist/web' });
  const markets = await scroll(browser, `${app.origin}/market`, /^BTC/);
  await Promise.all([browser.close(), server.close(), app.close()]);
  console.log(tell('the markets list: a frame takes', markets));
  console.log(`2,000 rows: ${tell('a frame takes', ours)}; ${tell('a bare list', bare)}`);
};
