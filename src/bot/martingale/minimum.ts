import { finerCostDecimals, getMinAmount, getMinCost, type LimitedPair } from '@/bot/orderSize/limits';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

export const MartingaleVolumeScaleDefault = '2.0';

const up = (value: SafeDecimal, decimals: number) => value.toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL);

/** The smallest order that can be bought, and sold again. A bound that a pair doesn't have is 0. */
export const calculateMargingaleSingleShareMin = (pair: LimitedPair, price: Numeric): SafeDecimal => {
  const { limit, precision, precisionCost = precision } = pair;
  const decimals = Math.min(precision, precisionCost);
  const cost = SafeDecimal.max(getMinCost(pair, price) ?? 0, limit?.spending?.min ?? 0);
  const amount = SafeDecimal.max(getMinAmount(pair, price) ?? 0, limit?.dumping?.min ?? 0);
  return SafeDecimal.max(up(cost, decimals), up(amount.times(price), decimals));
};

/** The least for one coin: its first order, and further ones that grow by a factor each. */
export const calculateMartingaleMinInvest = (
  pair: LimitedPair,
  safetyOrders: number,
  volumeScale: string,
  price: Numeric,
): string => {
  const factor = new SafeDecimal(volumeScale || MartingaleVolumeScaleDefault);
  const further = factor.equals(1)
    ? new SafeDecimal(safetyOrders)
    : factor.pow(safetyOrders).minus(1).div(factor.minus(1));
  const least = calculateMargingaleSingleShareMin(pair, price).times(further.plus(1)).times(5);
  return up(least, finerCostDecimals(pair)).toFixed();
};

/** The least where the user has chosen the share of each order. */
export const calcMTGDiyMinInvest = (
  pair: LimitedPair,
  rows: readonly { shares: Numeric }[] | undefined,
  price: Numeric,
): string => {
  if (!rows) return '';
  const shares = rows.reduce((sum, row) => sum.plus(new SafeDecimal(row.shares)), new SafeDecimal(0));
  const least = calculateMargingaleSingleShareMin(pair, price).times(shares).times(1.2);
  return up(least, finerCostDecimals(pair)).toFixed();
};
