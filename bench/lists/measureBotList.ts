import type { Browser } from 'playwright-core';
import { signInDemo } from '../signInDemo';
import { type Scrolled, scrollList } from './scrollList';

const count = 500;

interface BotsResponse {
  data: { results: { hm_order_id: string }[]; next_page_token?: string };
}

/** Scrolls the list of a user with 500 running bots of all kinds, which follow live prices. */
export const measureBotList = async (browser: Browser, origin: string): Promise<Scrolled> => {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await signInDemo(page, origin);
  // Prevents a notice from covering the list.
  await page.evaluate(() => localStorage.setItem('local/KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN', 'true'));

  // Repeats the demo user's bots.
  await page.route('**/tradingBotApiHost/orders/?*', async (route) => {
    const response = (await (await route.fetch()).json()) as BotsResponse;
    const { results } = response.data;
    const many = Array.from({ length: count }, (_, i) => ({
      ...results[i % results.length],
      hm_order_id: `${i}`,
    }));
    await route.fulfill({
      json: { ...response, data: { ...response.data, results: many, next_page_token: null } },
    });
  });
  await page.goto(`${origin}/bots`);
  await page.getByText('Total profit').or(page.getByText('Invested')).first().waitFor();
  const scrolled = await scrollList(page);
  await page.close();
  return scrolled;
};
