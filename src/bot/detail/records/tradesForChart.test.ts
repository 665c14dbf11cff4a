/*
 * Compares two ways of reading a grid's trades from the sandbox: page by page as pairs, and at
 * once for the chart. The pair count of the first decides what the second must return. The sandbox
 * is started once and closed after the tests.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type SandboxBots, loadAllPages, startSandboxWithBots } from '@/bot/detail/sandboxBotsForTests';
import { gridOf } from '@/bot/read/gridOf';
import { tradePairs, tradesForChart } from './tradePairs';

let sandbox: SandboxBots;
beforeAll(async () => {
  sandbox = await startSandboxWithBots();
});
afterAll(() => sandbox.close());

test('the chart data contains each trade since the start', async () => {
  const grids = await Promise.all(
    sandbox.bots.filter(gridOf).map(async (bot) => {
      const pairs = await loadAllPages((token) => tradePairs(bot, token));
      return { bot, pairCount: pairs.length };
    }),
  );
  const [busiest] = grids.toSorted((a, b) => b.pairCount - a.pairCount);
  if (!busiest) throw new Error('There is no grid');
  const { bot, pairCount } = busiest;
  // `tradePairs` loads 20 pairs per page by default, so this grid needs several pages there.
  expect(pairCount).toBeGreaterThan(20);
  const { trades, isWhole } = await firstValueFrom(tradesForChart(bot));
  // Each pair has at least one trade. The chart loads at most 5 pages of 100 pairs.
  expect(trades.length).toBeGreaterThanOrEqual(Math.min(pairCount, 500));
  expect(isWhole).toBe(pairCount <= 500);
});
