import { dueToLeaderAtClosing } from '@/bot/copy/amountDueToLeader';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Rates } from './fundsCalculation';

// Most bots have their profit in the quote coin. Some older grids and reverse arbitrages have it in the base coin.

/** False for lending bots, whose only coin is both. */
const isProfitInBase = (bot: ExchangeOrder): boolean =>
  bot.base !== bot.quote && totalsOf(bot)?.coin === bot.base;

/** Converts a fee from the quote coin to the coin of the bot's profit. */
export const feeInProfitCoin = (bot: ExchangeOrder, fee: number, { price }: Rates): number =>
  fee && isProfitInBase(bot) ? fee / price : fee;

/**
 * What the leader of a copy still gets of its profit when it closes, in the quote coin. `fee`: for closing, also in the quote coin.
 */
export const amountDueInQuote = (bot: ExchangeOrder, fee: number, rates: Rates): number => {
  const amountDue = dueToLeaderAtClosing(bot, feeInProfitCoin(bot, fee, rates)) ?? Number.NaN;
  return amountDue && isProfitInBase(bot) ? amountDue * rates.price : amountDue;
};
