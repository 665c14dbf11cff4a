import { $st } from '@/base/texts/translate';
import { feesProblemText } from '@/bot/feesProblemText';
import { isPositive } from '@/bot/isPositive';
import { checkNewStops, feesExceedingStop } from '@/bot/rebalance/stopPercent';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Shared by the forms of spot and futures martingales. Each check returns the first error.

/** Safety orders are the additional orders of a round, for when the price moves against the first one. */
export const maxSafetyOrders = 30;

/** A typed price for the request. Undefined if it isn't set. */
export const priceOf = (price?: string): string | undefined =>
  isPositive(price) ? new SafeDecimal(price).toFixed() : undefined;

export const safetyOrdersProblem = (count = ''): string | undefined =>
  /^\d+$/.test(count) && Number(count) <= maxSafetyOrders
    ? undefined
    : $st('martingale_safety_orders_range', { max: String(maxSafetyOrders) });

/**
 * `scale` is the factor by which each safety order is larger than the one before. With 0, all later orders would be empty, and
 * the first one would use the whole investment.
 */
export const volumeScaleProblem = (scale?: string): string | undefined =>
  scale && !isPositive(scale) ? $st('martingale_volume_scale') : undefined;

/** Error text for the stop-loss of a new bot, in percent. It must exceed the fees, if `feeRate` is already known. */
export const lossStopProblem = (percent?: string, feeRate: Numeric = ''): string | undefined =>
  percent
    ? (checkNewStops({ stopLoss: percent }) ?? feesExceedingStop('stopLoss', percent, feeRate))
    : undefined;

interface Stops {
  /** Percentages at which a round ends with a profit. */
  takeProfits: readonly string[];
  /** Percentage of loss at which the bot closes. Empty or undefined if it isn't set. */
  stopLoss?: string;
  /** Fee per trade, as a fraction. Empty while loading. Undefined for previews, which don't compare the stops with the fees. */
  feeRate?: Numeric;
}

/** Each take-profit is required, and must exceed the fees. So must the stop-loss, if it is set. */
export const stopsProblem = ({ takeProfits, stopLoss, feeRate }: Stops): string | undefined => {
  if (!takeProfits.every((percent) => isPositive(percent))) return $st('martingale_take_profit_missing');
  if (feeRate === undefined) return lossStopProblem(stopLoss);
  // Without the fee rate, no bot can be created.
  if (feeRate === '') return $st('grid_error_no_fee');
  const takeProfitProblem = takeProfits.map((percent) => feesProblemText(percent, feeRate)).find(Boolean);
  return takeProfitProblem ?? lossStopProblem(stopLoss, feeRate);
};

interface Spending {
  /** Top and bottom of the price range in which the bot buys. Named like the fields of the request. */
  stopScalingPrice?: string;
  stopScalingPriceBottom?: string;
  invest: string;
  minInvest: string;
  /** `NaN` while loading, so that the balance isn't checked. */
  available: Numeric;
  /** Only for futures: additional margin, which the available balance must cover, too. */
  extraMargin?: string;
}

export const spendingProblem = (form: Spending, coin = ''): string | undefined => {
  const { stopScalingPrice: top, stopScalingPriceBottom: bottom, invest, minInvest, extraMargin } = form;
  if (isPositive(top) && isPositive(bottom) && new SafeDecimal(bottom).greaterThanOrEqualTo(top))
    return $st('trade_bottom_need_lower_than_high');
  if (!isPositive(invest)) return $st('grid_error_invest');
  if (new SafeDecimal(minInvest).greaterThan(invest))
    return $st('trade_error_low_cost', { text: `${minInvest} ${coin}` });
  return new SafeDecimal(extraMargin ?? 0).plus(invest).greaterThan(form.available)
    ? $st('trade_error_balance_not_enough')
    : undefined;
};
