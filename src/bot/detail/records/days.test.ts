/*
 * Checks daily profit records against the finer records behind them, using bots from a sandbox
 * that is started once and shared. The first two tests load complete lists, since a sum over a
 * single page would fall short: one compares each day with its own trades or payments, the other
 * compares all days of a grid with all its trades. The last test needs no bots and checks the day
 * limits with fixed times.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import {
  type SandboxBots,
  isNear,
  loadAllPages,
  nameOf,
  startSandboxWithBots,
  totalProfit,
} from '@/bot/detail/sandboxBotsForTests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { fromUtcDay } from '@/network/date/days';
import { botDays, type Day, hasTradeProfit, paymentsOfDay, ranAllDay, tradesOfDay } from './days';
import { tradePairs } from './tradePairs';

/**
 * Set in `beforeAll`, so `botsWithDays` can only be called inside a test.
 */
let sandbox: SandboxBots;
beforeAll(async () => {
  sandbox = await startSandboxWithBots();
});
afterAll(() => sandbox.close());

/** A running bot of each type whose profit is listed by day. */
const botsWithDays = () =>
  ['grid_v5', 'gridV4', 'fsa', 'cm_fsa', 'enhanced_aip'].flatMap(
    (type) => sandbox.bots.findLast(({ orderType, isRunning }) => isRunning && orderType === type) ?? [],
  );
const daysOf = (bot: ExchangeOrder) => loadAllPages((token) => botDays(bot, token));

/** Profits of the trades or payments on a day. */
const profitsOn = async (bot: ExchangeOrder, day: Day): Promise<{ profit?: string }[]> => {
  if (hasTradeProfit(bot)) return loadAllPages((token) => tradesOfDay(bot, day, token));
  const payments = await loadAllPages((token) => paymentsOfDay(bot, day, token));
  // Renamed so that `totalProfit` can add up payments like trades.
  return payments.map(({ amount }) => ({ profit: amount }));
};

test('the trades or payments of each day add up to its profit', async () => {
  const days = await Promise.all(
    botsWithDays().map(async (bot) =>
      Promise.all(
        (await daysOf(bot)).map(async (day) => {
          const profits = await profitsOn(bot, day);
          return { name: nameOf(bot), day, sum: totalProfit(profits), count: profits.length };
        }),
      ),
    ),
  );
  // Bot types without a running bot are skipped, so without this minimum the test could pass with
  // nothing compared.
  expect(days.flat().length).toBeGreaterThan(25);
  // A `count` of NaN differs from every number, so a day with an unknown count is reported as
  // wrong.
  const isWrong = ({ day, sum, count }: { day: Day; sum: number; count: number }) =>
    count !== day.count || !isNear(sum, Number(day.profit));
  expect(days.flat().filter(isWrong)).toEqual([]);
});

test('the daily profits of a grid add up to the profit of all trades', async () => {
  // Bots that earn by payments have no list of all payments.
  const grids = botsWithDays().filter(hasTradeProfit);
  expect(grids.length).toBeGreaterThan(0);
  for (const bot of grids) {
    const trades = await loadAllPages((token) => tradePairs(bot, token));
    expect(totalProfit(await daysOf(bot))).toBeCloseTo(totalProfit(trades), 8);
  }
});

test('extrapolates the payments of a day only if the bot ran all day', () => {
  // Started at noon of the first day, and ended at noon of the third.
  const [start, end] = [Date.UTC(2026, 4, 1, 12), Date.UTC(2026, 4, 3, 12)];
  const ended = { timestamp: start, isRunning: false, closeTimestamp: end };
  const ranAt = (time: number, bot = ended) => ranAllDay(bot, { time: fromUtcDay(time) });
  // The second of May starts after the bot did, and ends 12 hours before it closed. The first
  // starts 12 hours too early, and the third ends 12 hours too late.
  expect([start, start + 24 * hour, end].map((time) => ranAt(time))).toEqual([false, true, false]);
  // The current day of a running bot isn't over.
  expect([now() - 24 * hour, now()].map((time) => ranAt(time, { ...ended, isRunning: true }))).toEqual([
    true,
    false,
  ]);
});
