import { type BotOrderCloseModel, GridFuturesTrend } from '@/base/trade/orderTypes';
import { expectedPayout, sideProceeds } from '@/bot/change/close/expectedPayout';
import type { Rates } from '@/bot/change/close/fundsCalculation';
import { feeInProfitCoin } from '@/bot/change/close/profitCoin';
import { feeRateOf } from '@/bot/change/describe/feeRate';
import { profitAfterShare } from '@/bot/copy/leaderShareTexts';
import { formTermsOf } from '@/bot/create/formTerms';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { liquidationValueOf } from '@/bot/futuresGrid/liquidationPrice';
import { isCoveredByCoins, isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { isPositive } from '@/bot/isPositive';
import { liquidationOfLoan } from '@/bot/loanGrid/liquidationOfLoan';
import { leaderShareFractionOf } from '@/bot/profit/leaderShare';
import { type BotTotals, remainingValueOf, totalsOf } from '@/bot/profit/totals';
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

/**
 * Whether a futures grid is liquidated before the price reaches a stop, and loses all its funds. Also for a hedge, which is a bot
 * with a long and a short futures grid.
 */
const isLiquidatedBefore = (bot: ExchangeOrder, price: number): boolean => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  return [bot.exchangeGridV4FuturesOrder, long, short].some((grid) => {
    // Grids that hold the coins which they sell short can't be liquidated.
    if (!grid || isCoveredByCoins(grid)) return false;
    const { trend, estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = grid;
    const isBelow = trend !== 'short' && isPositive(down) && price <= Number(down);
    const isAbove = trend !== 'long' && isPositive(up) && price >= Number(up);
    return isBelow || isAbove;
  });
};

/**
 * The price at which a bot ends: that of its stop, or the liquidation price of a spot grid with a loan if that comes first. Unlike
 * a futures grid, this grid then repays its loan and keeps the rest.
 */
const endPriceOf = (bot: ExchangeOrder, price: number): number => {
  const liquidation = Number(liquidationValueOf(liquidationOfLoan(bot)));
  if (!formTermsOf(bot.orderType).borrows || !liquidation) return price;
  // Rising prices liquidate a short grid, falling ones a long one.
  return gridOf(bot)?.trend === GridFuturesTrend.short
    ? Math.min(price, liquidation)
    : Math.max(price, liquidation);
};

/** A limit order at a better price waits for it, and may never be filled. */
const waitsForLimit = (
  { exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
  { price, limit }: ReachedStop,
): boolean => {
  if (!grid || limit === undefined) return false;
  // A long position is sold, a short one is bought back.
  return grid.position > 0 ? limit > price : limit < price;
};

/** Profit of one grid of a hedge after its closing fee. `NaN` if unknown. */
const profitOfSide = (endingBot: ExchangeOrder, side: HedgeSide, rates: Rates): number => {
  const profit = endingBot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.totalProfit ?? Number.NaN;
  const fee = sideProceeds(endingBot, side, rates)?.fee ?? Number.NaN;
  return profit - fee;
};

/** Profit of a whole bot after its closing fee. */
const profitAfterFee = (totals: BotTotals, fee: number, isLiquidated: boolean): number => {
  const profit = totals.profit - fee;
  const remainingValue = remainingValueOf(totals) - fee;
  if (!isLiquidated && isPositive(remainingValue)) return profit;
  // The bot ends with nothing. If it is liquidated, it also loses what is left: a loss of 90 with 10 left becomes 100. But it can't
  // lose more than it has: a loss of 110 that leaves -10 is limited to 100.
  return profit - remainingValue;
};

/** Deducts the leader's share, if the bot is a copy that pays one. */
const afterLeaderShare = (endingBot: ExchangeOrder, { profit, coin }: ProfitAtStop): ProfitAtStop => {
  const shared = profitAfterShare(endingBot, profit);
  if (shared?.profit === undefined || shared.profit === profit) return { profit, coin };
  return { profit: shared.profit, coin, shareText: shared.title };
};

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
  const { coin, addedMargin } = totals;
  // Used for closing fees only. Those of grids depend neither on the dollar price nor on the taker's rate.
  const rates = { ...fees, price, dollarPrice: Number.NaN, spotTakerFee: Number.NaN };
  const isLiquidated = isLiquidatedBefore(bot, price);
  if (part !== 'all') {
    // A liquidation ends both grids, so that this one has no result of its own.
    if (isLiquidated) return undefined;
    const profit = profitOfSide(endingBot, part, rates);
    return Number.isNaN(profit) ? undefined : { profit, coin };
  }
  const closingFee = expectedPayout(endingBot, rates, closeMode)?.fee ?? Number.NaN;
  const profit = profitAfterFee(totals, feeInProfitCoin(endingBot, closingFee, rates), isLiquidated);
  if (Number.isNaN(profit)) return undefined;
  // The exchange covers the loss of its bonus.
  if (isPaidByBonus(bot)) return { profit: Math.max(-addedMargin, profit), coin };
  // Only a profit is shared. The leader's part of it can be unknown.
  if (profit > 0 && Number.isNaN(leaderShareFractionOf(bot))) return undefined;
  return afterLeaderShare(endingBot, { profit, coin });
};
