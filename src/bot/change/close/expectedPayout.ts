import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf } from '@/bot/read/gridOf';
import { type ExpectedPayout, payoutOf, type Rates } from './fundsCalculation';
import { gridProceeds } from './fundsOfFutures';
import { payoutAfterSale, payoutInBaseCoin } from './payoutAfterSale';
import { payoutInCoins } from './payoutInCoins';
import { fundsCalculationOf } from './remainingFunds';

const { TO_QUOTE, NOT_SELL } = BotOrderCloseModel;

/**
 * Payout of a running bot if it is closed now, by coin: after fees, interest, loans and the leader's share. Undefined if only the
 * server can calculate it.
 */
export const expectedPayout = (
  bot: ExchangeOrder,
  rates: Rates,
  closeMode: BotOrderCloseModel = TO_QUOTE,
): ExpectedPayout | undefined => {
  const { remainingFunds, keepsCoins } = fundsCalculationOf(bot.orderType);
  const remaining = remainingFunds?.(bot, rates);
  if (!remaining) return undefined;
  // Trial funds go back to the exchange, and the record doesn't say what is left for the user.
  if (bot.exchangeGridV3Order?.isTrialFund) return { sums: [], fee: 0 };
  if (keepsCoins || closeMode === NOT_SELL) return payoutInCoins(bot, remaining, rates);
  // Some older spot grids count in the base coin. `TO_QUOTE` then stands for that coin.
  const spotGrid = gridOf(bot);
  const countsInBase = spotGrid !== undefined && gridCoinOf(bot, spotGrid) === bot.base;
  if (countsInBase && closeMode === TO_QUOTE) return payoutInBaseCoin(bot, remaining, rates);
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
