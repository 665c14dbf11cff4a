import { afterAll, beforeAll, expect, test } from 'vitest';
import { profitFigure } from '@/bot/card/figureTexts';
import { presentationOf } from '@/bot/card/presentations';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { gridTotals } from './records/gridTotals';
import { rounds, roundTotals } from './records/rounds';
import { tradePairs } from './records/tradePairs';
import {
  type SandboxBots,
  isNear,
  loadAllPages,
  nameOf,
  startSandboxWithBots,
  totalProfit,
} from './sandboxBotsForTests';

// The page of a bot lists its trades or rounds, with their total profit above them.

let sandbox: SandboxBots;
beforeAll(async () => {
  sandbox = await startSandboxWithBots();
});
afterAll(() => sandbox.close());

const hasRounds = (bot: ExchangeOrder) => roundTotals(bot).profit !== undefined;
/** Sides of a grid that have a list of their own. Only hedges have two. Empty for bots other than grids. */
const gridSidesOf = (bot: ExchangeOrder) => {
  if (bot.exchangeGridV4FuturesHedgeGridOrder) return ['long', 'short'] as const;
  return bot.exchangeGridV4FuturesOrder || gridOf(bot) ? [undefined] : [];
};

const roundListOf = async (bot: ExchangeOrder) => ({
  name: nameOf(bot),
  sum: totalProfit(await loadAllPages((token) => rounds(bot, token))),
  total: roundTotals(bot).profit,
});

const tradeListOf = async (bot: ExchangeOrder, side?: 'long' | 'short') => {
  const { total, coin, otherProfits } = gridTotals(bot, side);
  return {
    name: nameOf(bot),
    sum: totalProfit(await loadAllPages((token) => tradePairs(bot, token, side))),
    // The trades have their profit in the quote coin. A total in another coin is followed by the same amount in the quote coin.
    total: coin === bot.quote ? total : otherProfits[0]?.amount,
  };
};

test('the records of each bot add up to the total above them', async () => {
  const lists = await Promise.all([
    ...sandbox.bots.filter(hasRounds).map(roundListOf),
    ...sandbox.bots.flatMap((bot) => gridSidesOf(bot).map((side) => tradeListOf(bot, side))),
  ]);
  expect(lists.filter(({ sum, total = Number.NaN }) => !isNear(sum, total))).toEqual([]);
  // Some bots have no profit yet.
  expect(lists.filter(({ sum }) => sum !== 0).length).toBeGreaterThan(8);
});

test("the total above the records matches the realized profit on the bot's card", () => {
  const displayed = sandbox.bots.flatMap((bot) => {
    const totals = hasRounds(bot)
      ? [roundTotals(bot).profit]
      : gridSidesOf(bot).map((side) => gridTotals(bot, side).total);
    const [, realizedProfit] = presentationOf(bot)?.figures(bot) ?? [];
    if (!totals.length || !realizedProfit) return [];
    const sum = totals.reduce<number>((total, part = Number.NaN) => total + part, 0);
    return [
      {
        name: nameOf(bot),
        card: realizedProfit.value,
        records: profitFigure('', sum, realizedProfit.unit ?? '').value,
      },
    ];
  });
  expect(displayed.length).toBeGreaterThan(8);
  expect(displayed.filter(({ card, records }) => card !== records)).toEqual([]);
});
