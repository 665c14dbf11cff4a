import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { MartingalePriceScaleType } from '@/bot/terms';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Checks the form for a new futures martingale. This bot opens a position, and adds to it each time the price has moved against it by
// a certain step. It closes the position at a profit, then starts again. The user can set a price at which it starts for the first
// time, and a price range outside of which it opens no position.

// Limits of the price step: a fraction (0.001 is 0.1 %), or for `FixedNum` an amount in the quote coin.
export const MTGFuturesPriceScalePercentageMin = 0.001;
export const MTGFuturesPriceScalePercentageMax = 0.5;
export const MTGFuturesPriceScaleFixedNumMax = 1_000_000;
// Limits of the trigger price, which the server calls "condition".
export const MTGFuturesMinCondition = 0;
export const MTGFuturesMaxCondition = 10_000_000;
/** Minimum relative distance to the current price. A closer trigger price could be passed before the bot waits for it. */
export const MTGFuturesConditionMinOffsetWithCurrentPrice = 0.001;
// Limits of the price range in which the bot trades.
export const MTGFuturesTradeRangeMaxTop = 10_000_000;
export const getMTGFuturesTradeRangeMinBottom = (precision: number) => new SafeDecimal(10).pow(-precision);

interface StepCheck {
  state: 'normal' | 'small' | 'large';
  min: string;
  max: string;
  errorMsg: string;
}

/**
 * Checks the price step between two orders: "0.1" is 0.1 % or an amount in the quote coin. An empty step is valid, and returns
 * the limits. `precision` is the number of decimals of prices.
 */
export const checkMTGFuturesPriceScale = (
  kind: keyof typeof MartingalePriceScaleType,
  step: string,
  precision: number,
): StepCheck => {
  const isPercent = kind === MartingalePriceScaleType.percentage;
  const minimum = isPercent
    ? new SafeDecimal(MTGFuturesPriceScalePercentageMin).times(100)
    : new SafeDecimal(10).pow(-precision);
  const maximum = isPercent
    ? new SafeDecimal(MTGFuturesPriceScalePercentageMax).times(100)
    : new SafeDecimal(MTGFuturesPriceScaleFixedNumMax);
  const unit = isPercent ? '%' : '';
  const [min, max] = [minimum.toFixed() + unit, maximum.toFixed() + unit];
  if (step !== '' && minimum.greaterThan(step))
    return { state: 'small', min, max, errorMsg: $st('bot.mtg.futures.params.error.small', { num: min }) };
  if (step !== '' && maximum.lessThan(step))
    return { state: 'large', min, max, errorMsg: $st('bot.mtg.futures.params.error.large', { num: max }) };
  return { state: 'normal', min, max, errorMsg: '' };
};

interface TradeRange {
  currentPrice?: Numeric;
  top?: Numeric;
  bottom?: Numeric;
}

/** Whether the bot may open a position at a price. Undefined limits are ignored. */
export const judgePriceInTradeRange = ({
  price,
  top,
  bottom,
}: Omit<TradeRange, 'currentPrice'> & { price?: Numeric }): boolean => {
  if (!isPositive(price)) return false;
  const isAbove = isPositive(top) && new SafeDecimal(top).lessThan(price);
  const isBelow = isPositive(bottom) && new SafeDecimal(bottom).greaterThan(price);
  return !isAbove && !isBelow;
};

interface TriggerCheck {
  /** `notEnough`: too close to the current price. */
  state: 'normal' | 'notEnough' | 'small' | 'large' | 'notInRange';
  errorMsg?: string;
}

/** Checks the price at which the bot starts. It can be empty: the bot then starts immediately. */
export const checkMTGFuturesCondition = (
  trigger: string,
  { currentPrice, top, bottom }: TradeRange,
): TriggerCheck => {
  if (trigger === '') return { state: 'normal' };
  const price = new SafeDecimal(trigger);
  if (isPositive(currentPrice)) {
    const minDistance = new SafeDecimal(currentPrice).times(MTGFuturesConditionMinOffsetWithCurrentPrice);
    if (price.minus(currentPrice).abs().lessThanOrEqualTo(minDistance))
      return { state: 'notEnough', errorMsg: $st('bot.mtg.futures.create.condition.with.price') };
  }
  const [min, max] = [String(MTGFuturesMinCondition), String(MTGFuturesMaxCondition)];
  if (price.lessThanOrEqualTo(min))
    return { state: 'small', errorMsg: $st('bot.mtg.futures.create.condition.min', { min }) };
  if (price.greaterThan(max))
    return { state: 'large', errorMsg: $st('bot.mtg.futures.create.condition.max', { max }) };
  if (!judgePriceInTradeRange({ price, top, bottom }))
    return { state: 'notInRange', errorMsg: $st('bot.mtg.futures.trade.condition.in.range') };
  return { state: 'normal' };
};

/**
 * Price range with defaults for missing limits. Longs trade up to twice the current price, and shorts down to half of it. The
 * default of the other limit is the lowest or highest allowed price. Without a current price, there are no defaults.
 */
export const MTGFuturesTradeRange = ({
  currentPrice,
  top,
  bottom,
  trend,
  precision,
}: TradeRange & { trend: string; precision: number }) => {
  const formatPrice = (price?: Numeric) =>
    NumberCommonUtils.formatterDecimalToStr(price, precision) || undefined;
  if (!isPositive(currentPrice)) return { bottom: formatPrice(bottom), top: formatPrice(top) };
  const price = new SafeDecimal(currentPrice);
  const [minimum, maximum] = [getMTGFuturesTradeRangeMinBottom(precision), MTGFuturesTradeRangeMaxTop];
  if (trend === GridFuturesTrend.long)
    return {
      bottom: formatPrice(isPositive(bottom) ? bottom : minimum),
      top: formatPrice(isPositive(top) ? top : price.times(2)),
    };
  return {
    bottom: formatPrice(isPositive(bottom) ? bottom : price.div(2)),
    top: formatPrice(isPositive(top) ? top : maximum),
  };
};
