import { beforeAll, describe, expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { presentationOf } from '@/bot/card/presentations';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { closeAllBots, type EndedBot } from './closedBotsForTests';
import { finalPayout } from './finalPayout';

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;

const toNumber = (displayed: string) => Number(displayed.replaceAll(',', ''));

/** Continues after a failure, so that a test reports the faults of all bots. */
const expectNear = (about: string, actual: number, expected: number, tolerance = 0.02) =>
  expect
    .soft(Math.abs(actual - expected), `${about}: ${actual} instead of ${expected}`)
    .toBeLessThan(tolerance);

/**
 * In a coin-margined arbitrage, a remainder that is too small to be sold is paid out in coins, and price differences between the coin
 * and its perpetual are not part of any income.
 */
const toleranceOf = ({ type }: EndedBot) => (type === 'cm_fsa' ? 0.25 : 0.02);

/** Coins kept by several bots, or shared with a leader, are known to the server only, so the sheet may promise nothing. */
const canOmitPromise = ({ type, isCopy, closed }: EndedBot) =>
  closed?.closeMode === NOT_SELL &&
  gridOf(closed.runningBot) === undefined &&
  (type === 'copy_bot' || isCopy);

/** Investment on the page of a closed bot. Undefined if it isn't displayed. */
const displayedInvestmentOf = (bot: ExchangeOrder) => {
  const figures = presentationOf(bot)?.figures(bot) ?? [];
  if (!figures.some(({ about }) => about === 'invested')) return undefined;
  return figures
    .filter(({ about, title }) => about === 'invested' || title === 'Extra margin')
    .reduce((sum, { value }) => sum + toNumber(value), 0);
};

describe.each([
  ['risen', 1.15, TO_QUOTE],
  ['fallen', 0.88, TO_QUOTE],
  ['risen', 1.15, NOT_SELL],
  ['fallen', 0.88, TO_USDT],
  // Some positions are liquidated.
  ['tripled', 3, TO_QUOTE],
  ['lost two thirds', 0.33, TO_QUOTE],
])('after prices have %s (factor %f), with the closing mode %s', (_, factor, model) => {
  let result: ReturnType<typeof closeAllBots>;
  beforeAll(() => {
    result = closeAllBots(factor, model);
  });

  test('bots pay out what the sheet promised', () => {
    for (const { promised, paid } of result.closedSides) expect(promised).toBeCloseTo(paid, 1);
    for (const bot of result.endedBots) {
      const { name, closed } = bot;
      if (!closed) continue;
      const { payoutsInDollars } = closed;
      expect
        .soft(payoutsInDollars !== undefined || canOmitPromise(bot), `${name} may promise no payout`)
        .toBe(true);
      for (const { promised, paid } of payoutsInDollars ?? [])
        expectNear(`Promised payout of ${name}`, promised, paid);
    }
  });

  test('closed bots display the profit and the investment that result from their payments', () => {
    expect.hasAssertions();
    for (const bot of result.endedBots) {
      const { name, endedBot, payments } = bot;
      const displayedProfit = totalProfitOf(endedBot)?.profit;
      const profit = payments.reduce((sum, payment) => sum + payment, 0);
      if (displayedProfit !== undefined)
        expectNear(`Profit of ${name}`, displayedProfit, profit, toleranceOf(bot));

      const displayedInvestment = displayedInvestmentOf(endedBot);
      const investment = payments.reduce((sum, payment) => sum - Math.min(0, payment), 0);
      if (displayedInvestment !== undefined)
        expectNear(`Investment of ${name}`, displayedInvestment, investment);
    }
  });

  test('copies display the same profit before and after closing', () => {
    for (const bot of result.endedBots) {
      const { name, endedBot, profitCoin, closed } = bot;
      const displayedProfit = totalProfitOf(endedBot)?.profit;
      // The total profit of locked grids is in dollars, unlike that in the sheet.
      const isLocked = endedBot.exchangeGridV4FuturesOrder?.locked_order;
      const profitInSheet = closed?.profitAfterShare;
      if (displayedProfit === undefined || isLocked || !profitInSheet) continue;
      expect.soft(profitInSheet.unit, `Coin of the profit of ${name} in the sheet`).toBe(profitCoin);
      expectNear(
        `Profit of ${name} in the sheet`,
        toNumber(profitInSheet.value),
        displayedProfit,
        toleranceOf(bot),
      );
    }
  });

  test('the app reports the real payout after closing', () => {
    let hasPaidOtherCoin = false;
    for (const bot of result.endedBots) {
      const { name, pair, endedBot, closed } = bot;
      // 0: no margin was added to an arbitrage.
      const reportedPayout = closed && finalPayout(endedBot, closed.runningBot, closed.closeMode, 0);
      if (!reportedPayout) continue;
      const { amount, coin } = reportedPayout;
      expectNear(`Reported payout of ${name}`, amount, closed.payoutIn(coin), toleranceOf(bot));
      if (coin !== pair.quote) hasPaidOtherCoin = true;
    }
    // Grids that count in BTC are paid out in USDT.
    expect(hasPaidOtherCoin).toBe(model === TO_USDT);
  });

  test('later prices do not change the profit of closed bots', () => {
    const { readBots, advanceMarket, ledger } = result;
    const profits = () => readBots().map((bot) => totalProfitOf(bot)?.profit);
    const profitsAtTheEnd = profits();
    advanceMarket(1.3);
    expect(profits()).toEqual(profitsAtTheEnd);
    expect(ledger.check()).toEqual([]);
  });
});
