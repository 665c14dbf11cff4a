import { chromium, type Page } from 'playwright-core';
import { friendSignIn } from '../../sandbox/account/accounts';
import { startSandbox } from '../../sandbox/startSandbox';
import { findChromium } from '../../scripts/chromium';
import { workOf } from '../lists/scrollList';
import { printResult } from '../printResult';
import { signInDemo } from '../signInDemo';

/**
 * `maxRequests`: in a minute. Values of balances need 13, maintenance of pairs 2, unread messages 6, and reports of the start 1. Futures
 * have lists without updates from the stream.
 */
const idlePages = [
  { name: 'Home', path: '/', maxRequests: 22 },
  { name: 'Markets', path: '/market', maxRequests: 4 },
  { name: 'a chart', path: '/CoinMarket?pair=BTC/USDT', maxRequests: 18 },
  { name: 'futures', path: '/trade/futures_perp', maxRequests: 30 },
  { name: 'bots', path: '/bots', maxRequests: 12 },
];
/** Maximum work of a page, relative to one live price. */
const maxWork = 25;

/** A page has loaded once it has requested nothing new for this time. Milliseconds, like the time for measuring. */
const [quietTime, idleTime] = [15_000, 60_000];

/** Returns the CPU time of the main thread per second in ms, and the number of requests in a minute. */
const rest = async (page: Page, address: string) => {
  const knownPaths = new Set<string>();
  let lastNewAt = 0;
  let requests = 0;
  page.on('request', (request) => {
    requests += 1;
    const { pathname } = new URL(request.url());
    if (!knownPaths.has(pathname)) lastNewAt = Date.now();
    knownPaths.add(pathname);
  });
  await page.goto(address);
  while (Date.now() - lastNewAt < quietTime) await page.waitForTimeout(1000);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  requests = 0;
  const before = await workOf(devtools);
  await page.waitForTimeout(idleTime);
  return { work: ((await workOf(devtools)) - before) / (idleTime / 1000), requests };
};

/** Compares the work of pages that nobody touches with that of an empty app with one live price. */
export const measureIdlePages = async () => {
  const app = await startSandbox({ webRoot: 'dist/web' });
  const empty = await startSandbox({ webRoot: 'dist/emptyWeb' });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const firstPage = await context.newPage();
  await signInDemo(firstPage, app.origin, friendSignIn);
  await firstPage.close();
  // All rest at the same time, each in a process of its own.
  const idle = async (address: string) => rest(await context.newPage(), address);
  const [price, ...pages] = await Promise.all([
    idle(`${empty.origin}#price`),
    ...idlePages.map(async (page) => ({ ...page, ...(await idle(app.origin + page.path)) })),
  ]);
  await Promise.all([browser.close(), app.close(), empty.close()]);
  for (const { name, work, requests, maxRequests } of pages) {
    const detail = `${work.toFixed(0)} ms a second, one live price ${price.work.toFixed(1)} ms`;
    printResult(`idle work of ${name}`, work / price.work, 'times as much', { atMost: maxWork }, detail);
    printResult(`requests of ${name} while idle`, requests, 'a minute', { atMost: maxRequests });
  }
};
