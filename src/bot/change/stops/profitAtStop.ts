import { type BotOrderCloseModel, GridFuturesTrend } from '@/base/trade/orderTypes';
import { expectedPayout, feeInProfitCoin, sideProceeds } from '@/bot/change/close/expectedPayout';
import { feeRateOf } from '@/bot/change/describe/feeRate';
import { profitAfterShare } from '@/bot/copy/leaderShareTexts';
import { formTermsOf } from '@/bot/create/formTerms';
import { liquidationValueOf } from '@/bot/futuresGrid/liquidationPrice';
import { isHedged, isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { isPositive } from '@/bot/isPositive';
import { liquidationOfLoan } from '@/bot/loanGrid/liquidationOfLoan';
import { leaderShareFractionOf } from '@/bot/profit/leaderShare';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { toNumberOrNaN } from '@/network/answer/fields';
import { botAtPrice } from './botAtPrice';
import type { FeeRates } from './gridOpening';
import type { HedgePart } from './hedgeStops';

/** Prices belong to the traded pair. */
export interface ReachedStop {
  price: number;
  /** Price of the closing order, if it is a limit order. */
  limit?: number;
  /** Latest price. `NaN` if unknown, which only matters for bots that have started. */
  latestPrice: number;
  fees: FeeRates;
  /** What happens to the bot's coins. By default, they are sold for the coin of its profit. */
  closeMode?: BotOrderCloseModel;
  /** The part of a hedge that the stop ends. */
  part?: HedgePart;
}

export interface ProfitAtStop {
  profit: number;
  coin: string;
  /** Says which share of the profit the leader of a copy gets, if that has reduced it. */
  shareText?: string;
}

/** Whether a futures grid or a hedge is liquidated before the price reaches a stop. */
const isLiquidatedBefore = (bot: ExchangeOrder, price: number): boolean => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  return [bot.exchangeGridV4FuturesOrder, long, short].some((grid) => {
    if (!grid || isHedged(grid)) return false;
    const { trend, estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = grid;
    const isBelow = trend !== 'short' && isPositive(down) && price <= Number(down);
    const isAbove = trend !== 'long' && isPositive(up) && price >= Number(up);
    return isBelow || isAbove;
  });
};

/** The price at which a bot ends: that of its stop, or the liquidation price of a spot grid with a loan if that comes first. */
const endPriceOf = (bot: ExchangeOrder, price: number): number => {
  const liquidation = Number(liquidationValueOf(liquidationOfLoan(bot)));
  if (!formTermsOf(bot.orderType).borrows || !liquidation) return price;
  // Rising prices liquidate a short grid, falling ones a long one.
  return gridOf(bot)?.trend === GridFuturesTrend.short
    ? Math.min(price, liquidation)
    : Math.max(price, liquidation);
};

/** A limit order at a better price waits for it, and may never be filled. */
const waitsForLimit = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder, { price, limit }: ReachedStop) =>
  grid !== undefined && limit !== undefined && (grid.position > 0 ? limit > price : limit < price);

/**
 * Total profit of a grid if it ends at the price of a stop: after the closing fee and the leader's share, like that of a closed
 * bot. Undefined if it can't be predicted.
 */
export const profitAtStop = (bot: ExchangeOrder, stop: ReachedStop): ProfitAtStop | undefined => {
  const { latestPrice, closeMode, part = 'all' } = stop;
  // The profit of a locked grid is paid in dollars, at the rate of its last day.
  if (bot.exchangeGridV4FuturesOrder?.locked_order) return undefined;
  const price = endPriceOf(bot, stop.price);
  // The user can enter the rate of a grid on another exchange.
  const fees = { ...stop.fees, spotFee: toNumberOrNaN(feeRateOf(bot) ?? stop.fees.spotFee) };
  const endingBot = botAtPrice(bot, { price, latestPrice, fees });
  const totals = endingBot && totalsOf(endingBot);
  if (!totals || waitsForLimit(endingBot, stop)) return undefined;
  // Only closing fees are calculated with these rates. For grids, they don't depend on the two that are unknown here.
  const rates = { ...fees, price, dollarPrice: Number.NaN, spotTakerFee: Number.NaN };
  const isLiquidated = isLiquidatedBefore(bot, price);
  if (part !== 'all') {
    const profit = endingBot.exchangeGridV4FuturesHedgeGridOrder?.[part]?.totalProfit ?? Number.NaN;
    const fee = sideProceeds(endingBot, part, rates)?.fee ?? Number.NaN;
    // A liquidation ends both grids, so that this one has no result of its own.
    return isLiquidated || Number.isNaN(profit - fee)
      ? undefined
      : { profit: profit - fee, coin: totals.coin };
  }
  const closingFee = expectedPayout(endingBot, rates, closeMode)?.fee ?? Number.NaN;
  const fee = feeInProfitCoin(endingBot, closingFee, rates);
  const remainingValue = remainingValueOf(totals) - fee;
  // A liquidation takes everything that is left. Without one, the bot still can't lose more than it has.
  const profit = totals.profit - fee - (isLiquidated ? remainingValue : Math.min(0, remainingValue));
  if (Number.isNaN(profit)) return undefined;
  // The exchange covers the loss of its bonus.
  if (isPaidByBonus(bot)) return { profit: Math.max(-totals.addedMargin, profit), coin: totals.coin };
  // Only a profit is shared. The leader's part of it can be unknown.
  if (profit > 0 && Number.isNaN(leaderShareFractionOf(bot))) return undefined;
  const shared = profitAfterShare(endingBot, profit);
  return shared?.profit === undefined || shared.profit === profit
    ? { profit, coin: totals.coin }
    : { profit: shared.profit, coin: totals.coin, shareText: shared.title };
};
