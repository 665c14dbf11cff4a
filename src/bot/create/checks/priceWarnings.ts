import type { PlainMessageId } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType, isPriceStop } from '@/base/trade/orderTypes';
import { formTermsOf } from '@/bot/create/formTerms';
import {
  gfPriceRangeComplianceCheck,
  priceRangeComplianceCheck,
  type PriceWarning,
  slPriceCheck,
  tpPriceCheck,
  triggerPriceCheck,
} from '@/bot/grid/compliance';
import { isPositive } from '@/bot/isPositive';
import { CateType } from '@/bot/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Price checks before a new grid starts. `priceWarnings` finds unusual prices, which the user can keep. `movingGridProblem` finds a
// problem that prevents the start.

/** Prices as displayed. Values that aren't set are empty or undefined. */
export interface DisplayedPrices {
  botType: string;
  trend: string;
  current: Numeric;
  top: Numeric;
  bottom: Numeric;
  trigger?: Numeric;
  takeProfit?: Numeric;
  stopLoss?: Numeric;
  stopLossHigh?: Numeric;
  takeProfitType?: GridStopType;
  stopLossType?: GridStopType;
  /** The prices of a futures grid come from another bot or an offer, and aren't checked. */
  arePreset?: boolean;
  cateType?: string;
}

/** Categories of grids whose range can be far from the price. */
const uncheckedRanges: ReadonlySet<string | undefined> = new Set([
  // "Moon" grids have a very wide range, which the exchange suggests and the user can't change.
  CateType.FUTURES_MOON,
  // Fully hedged grids never trade, so their range has no meaning.
  CateType.FULLY_HEDGING,
]);

/** The upper stop of a neutral grid works like that of a short grid, the lower one like that of a long grid. */
const stopLossWarnings = (prices: DisplayedPrices): (PriceWarning | undefined)[] => {
  const { trend, current: currentPrice, stopLoss, stopLossHigh } = prices;
  const isNeutral = trend === GridFuturesTrend.no_trend;
  const upperWarning =
    isNeutral && isPositive(stopLossHigh)
      ? slPriceCheck({ userPrice: stopLossHigh, currentPrice, trend: GridFuturesTrend.short })
      : undefined;
  const warning = isPositive(stopLoss)
    ? slPriceCheck({ userPrice: stopLoss, currentPrice, trend: isNeutral ? GridFuturesTrend.long : trend })
    : undefined;
  return [upperWarning && { ...upperWarning, isUpper: true }, warning];
};

const futuresWarnings = (prices: DisplayedPrices): (PriceWarning | undefined)[] => {
  const { trend, current: currentPrice, top, bottom, trigger, takeProfit } = prices;
  const { takeProfitType = GridStopType.price, stopLossType = GridStopType.price } = prices;
  const isRangeChecked = !uncheckedRanges.has(prices.cateType);
  const hasTakeProfitPrice = isPositive(takeProfit) && isPriceStop(takeProfitType);
  return [
    isRangeChecked ? gfPriceRangeComplianceCheck({ currentPrice, top, bottom }) : undefined,
    isPositive(trigger) ? triggerPriceCheck({ userPrice: trigger, currentPrice }) : undefined,
    hasTakeProfitPrice ? tpPriceCheck({ userPrice: takeProfit, currentPrice, trend }) : undefined,
    ...(isPriceStop(stopLossType) ? stopLossWarnings(prices) : []),
  ];
};

/** Prices that the user should check before the bot starts, in display order. */
export const priceWarnings = (prices: DisplayedPrices): PriceWarning[] => {
  const { botType, current, top, bottom, trigger } = prices;
  if (![current, top, bottom].every(isPositive)) return [];
  const warnings: (PriceWarning | undefined)[] = [];
  // Undefined for other bots, which aren't checked.
  const { priceCheck } = formTermsOf(botType);
  if (priceCheck === 'spotGrid') {
    // The grid starts at its trigger price if it has one.
    const currentPrice = isPositive(trigger) ? trigger : current;
    warnings.push(priceRangeComplianceCheck({ currentPrice, top, bottom }, botType));
  }
  if (priceCheck === 'futuresGrid' && !prices.arePreset) warnings.push(...futuresWarnings(prices));
  return warnings.filter((warning) => warning !== undefined);
};

export type Moving = Pick<
  DisplayedPrices,
  'botType' | 'trend' | 'current' | 'trigger' | 'top' | 'bottom' | 'cateType'
> & {
  /** The grid's range follows the price. */
  isMoving: boolean;
};

/**
 * Text id of the reason why a moving grid can't start: its start price is outside its range. Undefined if it can. The range of
 * neutral grids never moves.
 */
export const movingGridProblem = (grid: Moving): PlainMessageId | undefined => {
  const { botType, trend, current, trigger, top, bottom, isMoving, cateType } = grid;
  const isFuturesGrid = formTermsOf(botType).priceCheck === 'futuresGrid';
  if (!isMoving || !isFuturesGrid || trend === GridFuturesTrend.no_trend) return undefined;
  // The user can't change the range of "moon" grids. (Fully hedged grids don't move at all.)
  if (cateType === CateType.FUTURES_MOON) return undefined;
  const startsAtTrigger = isPositive(trigger);
  const price = startsAtTrigger ? trigger : current;
  if (![price, top, bottom].every(isPositive)) return undefined;
  const start = startsAtTrigger ? 'trigger' : 'current';
  if (new SafeDecimal(price).lessThan(bottom)) return `bot.futures.grid.move.check.desc.${start}.bottom`;
  if (new SafeDecimal(price).greaterThan(top)) return `bot.futures.grid.move.check.desc.${start}.top`;
  return undefined;
};
