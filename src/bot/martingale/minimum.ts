import { getMinAmount, getMinCost, type LimitedPair } from '@/bot/orderSize/limits';
import { orderCostDecimals } from '@/bot/orderSize/moneyDecimals';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Factor by which each safety order is larger than the last one. */
export const MartingaleVolumeScaleDefault = '2.0';

// One share of the investment must be larger than the smallest possible order by one of these factors. Both are rules of the
// exchange: they don't follow from other values.
const shareFactorForSteps = 5;
const shareFactorForCustomOrders = 1.2;

const roundUp = (value: SafeDecimal, decimals: number) =>
  value.toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL);

/** Smallest order value, in the quote coin, that can be bought and sold again. Undefined limits count as 0. */
export const calculateMargingaleSingleShareMin = (pair: LimitedPair, price: Numeric): SafeDecimal => {
  const { limit, precision, precisionCost = precision } = pair;
  // With the fewer decimals, the share is valid both as a price and as a value. Totals have `orderCostDecimals`.
  const decimals = Math.min(precision, precisionCost);
  // `spending` limits the value of market purchases, `dumping` the quantity of market sales.
  const cost = SafeDecimal.max(getMinCost(pair, price) ?? 0, limit?.spending?.min ?? 0);
  const amount = SafeDecimal.max(getMinAmount(pair, price) ?? 0, limit?.dumping?.min ?? 0);
  return SafeDecimal.max(roundUp(cost, decimals), roundUp(amount.times(price), decimals));
};

/**
 * Minimum investment for orders that follow steps: the first order and the first safety order are one share each, later ones grow by
 * `volumeScale`. With 3 safety orders and a scale of 2, these are 1 + 1 + 2 + 4 shares.
 */
export const calculateMartingaleMinInvest = (
  pair: LimitedPair,
  safetyOrders: number,
  volumeScale: string,
  price: Numeric,
): string => {
  const factor = new SafeDecimal(volumeScale || MartingaleVolumeScaleDefault);
  // Sum of 1 + factor + factor² and so on, with one term for each safety order.
  const safetyOrderShares = factor.equals(1)
    ? new SafeDecimal(safetyOrders)
    : factor.pow(safetyOrders).minus(1).div(factor.minus(1));
  const shares = safetyOrderShares.plus(1);
  const minimum = calculateMargingaleSingleShareMin(pair, price).times(shares).times(shareFactorForSteps);
  return roundUp(minimum, orderCostDecimals(pair)).toFixed();
};

/** Minimum investment for custom order sizes, which are given in shares. Empty without `rows`. */
export const calcMTGDiyMinInvest = (
  pair: LimitedPair,
  rows: readonly { shares: Numeric }[] | undefined,
  price: Numeric,
): string => {
  if (!rows) return '';
  const shares = rows.reduce((sum, row) => sum.plus(new SafeDecimal(row.shares)), new SafeDecimal(0));
  const minimum = calculateMargingaleSingleShareMin(pair, price)
    .times(shares)
    .times(shareFactorForCustomOrders);
  return roundUp(minimum, orderCostDecimals(pair)).toFixed();
};
