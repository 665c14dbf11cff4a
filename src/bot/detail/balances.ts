import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { defineRecord, id, list, numbersOrNaN } from '@/network/answer/fields';

interface Balance {
  coin: string;
  amount: number;
}

/** Empty if one of the amounts is unknown, as the others would be taken for all that the bot held. */
const completeBalances = (balances: readonly Balance[]): Balance[] =>
  balances.some(({ amount }) => Number.isNaN(amount)) ? [] : balances.filter(({ amount }) => amount !== 0);

/** What a spot grid held after its initial trade. Empty before that, and for older grids, whose records lack it. */
export const initialBalancesOf = (bot: ExchangeOrder): Balance[] => {
  const grid = gridSinceV4(bot);
  return grid
    ? completeBalances([
        { coin: bot.base, amount: grid.open_base_amount },
        { coin: bot.quote, amount: grid.open_quote_amount },
      ])
    : [];
};

const readPlan = defineRecord({
  coins: list(defineRecord({ base: id(), ...numbersOrNaN('currentBaseAmount') })),
});
/** Coins that a recurring plan holds, or held before the sale at its end. */
export const coinsOfPlan = (bot: ExchangeOrder): Balance[] =>
  readPlan(botData(bot)).coins.map(({ base, currentBaseAmount }) => ({
    coin: base,
    amount: currentBaseAmount,
  }));

/**
 * What an ended spot grid, martingale or recurring plan held before it sold any coins. Empty for newer grids, whose list of
 * changes shows it, and for other bots.
 */
export const finalBalancesOf = (bot: ExchangeOrder): Balance[] => {
  const { base, quote, isRunning, exchangeMTGOrder: martingale, exchangeMTGFuturesOrder: futures } = bot;
  if (isRunning || gridSinceV4(bot)) return [];
  const grid = gridOf(bot);
  if (grid)
    return completeBalances([
      { coin: base, amount: grid.baseAmount },
      { coin: quote, amount: grid.quoteAmount },
    ]);
  if (bot.exchangeAIPOrder ?? bot.exchangeEnhancedAipOrder) return completeBalances(coinsOfPlan(bot));
  return martingale && !futures
    ? completeBalances([
        ...martingale.coins.map((coin) => ({ coin: coin.base, amount: coin.currentBaseAmount })),
        { coin: quote, amount: martingale.currentQuoteAmount },
      ])
    : [];
};
