import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { amountDueToLeader } from '@/bot/copy/amountDueToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPropTraded } from '@/bot/futuresGrid/orderMode';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';
import type { PayoutAmount, Rates, RemainingFunds } from './fundsCalculation';
import { gridProceeds } from './fundsOfFutures';
import { fundsCalculationOf } from './remainingFunds';

// Before the user closes a bot, the app shows the expected payout. It is derived from what the bot has after closing its positions
// (`RemainingFunds`): amounts of the traded pair's coins (`base` and `quote`), and the value of other coins (`coinsValue`), for
// some bots also with their amounts (`coinBalances`).

const { TO_USDT, NOT_SELL } = BotOrderCloseModel;

export interface ExpectedPayout {
  /** Payout by coin. Empty in prop trading, for trial funds, and if the split between the coins is unknown. */
  sums: readonly PayoutAmount[];
  /** Fees for selling and closing, in the quote coin. */
  fee: number;
}

/**
 * Whether the bot's profit is in the base coin instead of the quote coin, as that of some older grids and reverse arbitrages. False
 * for lending bots, whose only coin is both.
 */
const isCountedInBase = (bot: ExchangeOrder): boolean =>
  bot.base !== bot.quote && totalsOf(bot)?.coin === bot.base;

/** Converts a fee from the quote coin to the coin of the bot's profit. */
export const feeInProfitCoin = (bot: ExchangeOrder, fee: number, { price }: Rates): number =>
  fee && isCountedInBase(bot) ? fee / price : fee;

/** The leader's final share of a copy, in the quote coin. `fee`: for closing, also in the quote coin. */
const leaderAmountDue = (bot: ExchangeOrder, fee: number, rates: Rates): number => {
  const amountDue = amountDueToLeader(bot, feeInProfitCoin(bot, fee, rates)) ?? Number.NaN;
  return amountDue && isCountedInBase(bot) ? amountDue * rates.price : amountDue;
};

const payoutOf = (coin: string, amount: number): PayoutAmount => ({ coin, amount: Math.max(0, amount) });

/**
 * Payout without selling coins. If the bot copies that of another user (the leader), the leader's share of the profit is taken from
 * the quote coin first, then from the other coins.
 */
const payoutInCoins = (bot: ExchangeOrder, remainingFunds: RemainingFunds, rates: Rates): ExpectedPayout => {
  const { base = 0, quote, coinsValue = 0, coinBalances = [], fee = 0 } = remainingFunds;
  const amountDue = leaderAmountDue(bot, fee, rates);
  /** Part of the leader's share that exceeds the quote coins. */
  const remainingDue = Math.max(0, amountDue - quote);
  if (coinsValue !== 0) {
    // Only the server knows how the leader's share is split among several coins.
    if (coinBalances.length === 0 || remainingDue !== 0) return { sums: [], fee };
    const paidQuote = quote > amountDue ? [payoutOf(bot.quote, quote - amountDue)] : [];
    return { sums: [...coinBalances, ...paidQuote], fee };
  }
  // If nothing remains due, the price can be unknown (`NaN`).
  const dueInBase = remainingDue === 0 ? 0 : remainingDue / rates.price;
  return {
    sums: [
      ...(base !== 0 ? [payoutOf(bot.base, base - dueInBase)] : []),
      ...(quote !== 0 ? [payoutOf(bot.quote, quote - amountDue)] : []),
    ],
    fee,
  };
};

/** Payout of older grids that are counted in the base coin. */
const payoutInBaseCoin = (
  bot: ExchangeOrder,
  { base = 0, quote, fee: closingFee = 0 }: RemainingFunds,
  rates: Rates,
): ExpectedPayout => {
  const { price, spotFee } = rates;
  // The quote coins buy base coins. This is the value of these, as the fee for buying is paid from the same money.
  const boughtValue = quote / (1 + spotFee);
  const fee = closingFee + quote - boughtValue;
  return {
    sums: [payoutOf(bot.base, base + (boughtValue - leaderAmountDue(bot, fee, rates)) / price)],
    fee,
  };
};

/** Payout in a single coin, after selling all others. */
const payoutAfterSale = (
  bot: ExchangeOrder,
  { base = 0, quote, coinsValue = 0, fee: closingFee = 0 }: RemainingFunds,
  rates: Rates,
  closeMode: BotOrderCloseModel,
): ExpectedPayout => {
  // If there are no coins to sell, the price and the fee rate can be unknown (`NaN`).
  const soldValue = (base === 0 ? 0 : base * rates.price) + coinsValue;
  const saleFee = soldValue === 0 ? 0 : soldValue * rates.spotFee;
  // With `TO_USDT`, the quote coins are then sold for dollars.
  const conversionFee = closeMode === TO_USDT ? (quote + soldValue - saleFee) * rates.spotFee : 0;
  const fee = closingFee + saleFee + conversionFee;
  if (isPropTraded(bot)) return { sums: [], fee };
  const result = quote + soldValue - saleFee - conversionFee - leaderAmountDue(bot, fee, rates);
  const payout =
    closeMode === TO_USDT ? payoutOf('USDT', result * rates.dollarPrice) : payoutOf(bot.quote, result);
  return { sums: [payout], fee };
};

/**
 * Payout of a running bot if it is closed now, by coin: after fees, interest, loans and the leader's share. Undefined if only the
 * server can calculate it.
 */
export const expectedPayout = (
  bot: ExchangeOrder,
  rates: Rates,
  closeMode: BotOrderCloseModel = BotOrderCloseModel.TO_QUOTE,
): ExpectedPayout | undefined => {
  const { remainingFunds, keepsCoins } = fundsCalculationOf(bot.orderType);
  const remaining = remainingFunds?.(bot, rates);
  if (!remaining) return undefined;
  // Trial funds go back to the exchange, and the record doesn't say what is left for the user.
  if (bot.exchangeGridV3Order?.isTrialFund) return { sums: [], fee: 0 };
  if (keepsCoins || closeMode === NOT_SELL) return payoutInCoins(bot, remaining, rates);
  const grid = gridOf(bot);
  // Unlike `isCountedInBase`, false for reverse arbitrages.
  const isGridCountedInBase = grid && gridCoinOf(bot, grid) === bot.base;
  if (isGridCountedInBase && closeMode !== TO_USDT) return payoutInBaseCoin(bot, remaining, rates);
  return payoutAfterSale(bot, remaining, rates, closeMode);
};

/**
 * What closing one side of a hedge releases: a hedge runs two futures grids, one long and one short. Negative if the loss of this
 * grid exceeds its own funds, as the other one covers it.
 */
export const sideProceeds = (
  { exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder,
  side: HedgeSide,
  { futuresFee }: Rates,
) => {
  const grid = hedge?.[side];
  return grid && gridProceeds(grid, futuresFee);
};

/** Payout of closing one grid of a hedge while the other one continues. */
export const expectedSidePayout = (
  bot: ExchangeOrder,
  side: HedgeSide,
  rates: Rates,
): ExpectedPayout | undefined => {
  const proceeds = sideProceeds(bot, side, rates);
  return proceeds && { sums: [payoutOf(bot.quote, proceeds.quote)], fee: proceeds.fee };
};
