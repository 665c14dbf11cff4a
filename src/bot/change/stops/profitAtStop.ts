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

/** A bot that has reached its stop. */
interface EndedBot {
  /** The bot with its balances at that price. */
  bot: ExchangeOrder;
  totals: BotTotals;
  rates: Rates;
  isLiquidated: boolean;
}

/** Profit of one grid of a hedge. */
const profitOfSide = (
  { bot, totals, rates, isLiquidated }: EndedBot,
  side: HedgeSide,
): ProfitAtStop | undefined => {
  // A liquidation ends both grids, so that this one has no result of its own.
  if (isLiquidated) return undefined;
  const profit = bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.totalProfit ?? Number.NaN;
  const fee = sideProceeds(bot, side, rates)?.fee ?? Number.NaN;
  return Number.isNaN(profit - fee) ? undefined : { profit: profit - fee, coin: totals.coin };
};

/** Profit of a whole bot after its closing fee. `NaN` if unknown. */
const profitAfterFee = (
  { bot, totals, rates, isLiquidated }: EndedBot,
  closeMode?: BotOrderCloseModel,
): number => {
  const closingFee = expectedPayout(bot, rates, closeMode)?.fee ?? Number.NaN;
  const fee = feeInProfitCoin(bot, closingFee, rates);
  const profit = totals.profit - fee;
  const payout = remainingValueOf(totals) - fee;
  // A liquidated bot pays out nothing, so the user also loses this amount.
  if (isLiquidated) return profit - payout;
  // The user doesn't have to pay a negative amount, so the loss is smaller by it.
  return profit - Math.min(0, payout);
};

/** Profit of a whole bot that the user gets. */
const profitOfBot = (endedBot: EndedBot, closeMode?: BotOrderCloseModel): ProfitAtStop | undefined => {
  const { bot, totals } = endedBot;
  const { coin, addedMargin } = totals;
  const profit = profitAfterFee(endedBot, closeMode);
  if (Number.isNaN(profit)) return undefined;
  // The exchange has paid the investment as a bonus, and covers its loss. The user can only lose margin that was added later.
  if (isPaidByBonus(bot)) return { profit: Math.max(-addedMargin, profit), coin };
  // Only a profit is shared. The leader's part of it can be unknown.
  if (profit > 0 && Number.isNaN(leaderShareFractionOf(bot))) return undefined;
  const shared = profitAfterShare(bot, profit);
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
  const botAtStop = botAtPrice(bot, { price, latestPrice, fees });
  const totals = botAtStop && totalsOf(botAtStop);
  if (!totals || waitsForLimit(botAtStop, stop)) return undefined;
  const endedBot: EndedBot = {
    bot: botAtStop,
    totals,
    // Used for closing fees only. Those of grids depend neither on the dollar price nor on the taker's rate.
    rates: { ...fees, price, dollarPrice: Number.NaN, spotTakerFee: Number.NaN },
    isLiquidated: isLiquidatedBefore(bot, price),
  };
  return part === 'all' ? profitOfBot(endedBot, closeMode) : profitOfSide(endedBot, part);
};
