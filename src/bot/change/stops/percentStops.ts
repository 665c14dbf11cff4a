import { GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { percentOf } from '@/bot/create/formNumbers';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrZero, toOptionalText } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Return at which a bot closes, in percent of its investment. Empty if not set. Negative for losses; a stop-loss can also be
 * positive, to secure a part of the profit.
 */
export interface PercentStops {
  takeProfit: string;
  stopLoss: string;
  /** Loss of the current round only. Spot market only, and never combined with `stopLoss`. */
  unrealizedStopLoss?: string;
}

// Users see these stops in percent. Records contain fractions: "-0.2" is a loss of 20%. There are three formats of records, see
// `percentStopFormat` in `Service`:
// - `twoPercentages`, for portfolios that are rebalanced: a take-profit and a stop-loss.
// - `withRoundStop`, for martingales on the spot market: the same, and a stop-loss for the current round.
// - `withStopType`, for futures martingales: each stop has a type, as it can also be a price or an amount.

const percentText = (fraction: unknown): string => {
  const text = toOptionalText(fraction);
  return Number(text) ? percentOf(text ?? '') : '';
};

/** Reads the format `withStopType`. */
const stopsWithType = (bot: ExchangeOrder) => {
  const { profit_stop, profit_stop_type, loss_stop, loss_stop_type } = botData(bot);
  return {
    takeProfit: { level: profit_stop, isPercent: profit_stop_type === GridStopType.profit_ratio },
    stopLoss: { level: loss_stop, isPercent: loss_stop_type === GridStopType.profit_ratio },
  };
};

/** Stops at a price or an amount are left empty, as they can't be shown in percent: see `hasOtherStop`. */
const onlyPercentStops = ({ takeProfit, stopLoss }: ReturnType<typeof stopsWithType>): PercentStops => ({
  takeProfit: takeProfit.isPercent ? percentText(takeProfit.level) : '',
  stopLoss: stopLoss.isPercent ? percentText(stopLoss.level) : '',
});

/**
 * Stops of a bot that only has stops in percent. Undefined for grids, which have forms of their own as their stops can also be
 * prices, and for bots whose stops can't be changed.
 */
export const percentStopsOf = (bot: ExchangeOrder): PercentStops | undefined => {
  const format = kindOf(bot.orderType)?.service.percentStopFormat;
  if (!format) return undefined;
  if (format === 'withStopType') return onlyPercentStops(stopsWithType(bot));
  const record = bot.exchangeMTGOrder ?? bot.exchangeSROrder;
  if (!record) return undefined;
  // Despite their names, the record's `…Percent` fields are fractions.
  const unrealizedStopLoss =
    'unrealizedStopLossPercent' in record ? percentText(record.unrealizedStopLossPercent) : '';
  return {
    takeProfit: percentText(record.stopProfitPercent),
    stopLoss: percentText(record.stopLossPercent),
    ...(unrealizedStopLoss && { unrealizedStopLoss }),
  };
};

/** Whether a stop was set as a price or amount elsewhere. It can't be shown in percent. */
export const hasOtherStop = (bot: ExchangeOrder, side: keyof PercentStops): boolean => {
  if (kindOf(bot.orderType)?.service.percentStopFormat !== 'withStopType') return false;
  const { takeProfit, stopLoss } = stopsWithType(bot);
  const { level, isPercent } = side === 'takeProfit' ? takeProfit : stopLoss;
  return !isPercent && toNumberOrZero(level) !== 0;
};

/**
 * Stops that the bot would reach with another investment. A withdrawal increases the current profit or loss in percent, and an
 * addition reduces it. Expects a bot with its profit at the latest prices.
 */
export const stopsReachedWith = (invested: Numeric, bot: ExchangeOrder): ('takeProfit' | 'stopLoss')[] => {
  // Grids can have stops in percent, too, although `percentStopsOf` omits them. Their format is also `withStopType`.
  const stops = percentStopsOf(bot) ?? onlyPercentStops(stopsWithType(bot));
  const { takeProfit, stopLoss, unrealizedStopLoss } = stops;
  if (!isPositive(invested)) return [];
  // An unknown profit is `NaN`, which reaches no stop.
  const percentOfInvestment = (profit = Number.NaN) => new SafeDecimal(profit).times(100).div(invested);
  const percent = percentOfInvestment(totalsOf(bot)?.profit);
  // Only martingales have a stop for the loss of the current round.
  const roundPercent = percentOfInvestment(bot.exchangeMTGOrder?.unRealizedProfit);
  const isReached = {
    takeProfit: takeProfit && percent.greaterThanOrEqualTo(takeProfit),
    stopLoss:
      (stopLoss && percent.lessThanOrEqualTo(stopLoss)) ||
      (unrealizedStopLoss && roundPercent.lessThanOrEqualTo(unrealizedStopLoss)),
  };
  return (['takeProfit', 'stopLoss'] as const).filter((side) => isReached[side]);
};
