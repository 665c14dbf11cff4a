import type { Browser, Page } from 'playwright-core';
import { printResult } from '../printResult';
import { bestOf } from '../timesOf';
import { workOf } from './scrollList';

const repetitions = 5;

const press = (page: Page, name: string) =>
  page.getByRole('tab', { name, exact: true }).evaluate((tab: HTMLElement) => tab.click());

const show = async (page: Page, name: string) => {
  await press(page, name);
  await page.getByRole('tab', { name, exact: true, selected: true }).waitFor();
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
};

/** Measures the main thread's work in ms for switching from each tab to "Home" and back. */
const leave = async (page: Page, tabs: readonly string[]) => {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const durations = tabs.map((): number[] => []);
  for (let turn = 0; turn < repetitions; turn += 1)
    for (const [place, tab] of tabs.entries()) {
      await show(page, tab);
      await page.waitForTimeout(500);
      const before = await workOf(devtools);
      await show(page, 'Home');
      await show(page, tab);
      durations[place]?.push((await workOf(devtools)) - before);
    }
  await devtools.detach();
  return durations.map(bestOf);
};

/** Counts DOM changes of hidden pages during 5 seconds of price updates. */
const changesBehind = (page: Page) =>
  page.evaluate(async () => {
    let count = 0;
    const changes = new MutationObserver((mutations) => (count += mutations.length));
    for (const hidden of document.querySelectorAll('[aria-hidden=true]'))
      if (getComputedStyle(hidden).visibility === 'hidden')
        changes.observe(hidden, { attributes: true, characterData: true, childList: true, subtree: true });
    await new Promise((resolve) => setTimeout(resolve, 5000));
    changes.disconnect();
    return count;
  });

/** Compares switching away from a page with a thousand live rows with a page that has no list. */
export const measureLeaving = async (browser: Browser, origin: string) => {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${origin}/market`);
  await page.getByText(/^BTC/).filter({ visible: true }).first().waitFor();
  const [list = Number.NaN, plain = Number.NaN] = await leave(page, ['Markets', 'Earn']);
  // Now "Earn" is displayed, and the list of markets is hidden.
  await page.waitForTimeout(3000);
  const hiddenChanges = await changesBehind(page);
  await page.close();
  const detail = `${list.toFixed(0)} ms, a page without a list ${plain.toFixed(0)} ms`;
  printResult(
    'leaving the markets and coming back',
    list / plain,
    'times as much work',
    { atMost: 3 },
    detail,
  );
  printResult('changes of hidden pages while prices move', hiddenChanges, 'in 5 s', { atMost: 0 });
};
